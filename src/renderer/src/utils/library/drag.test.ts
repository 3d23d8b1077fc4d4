import { expect, it } from 'vitest'
import { translator } from '#i18n/index.ts'
import { parseDragPayload } from '../input/dnd.ts'
import {
  mediaDragPayload,
  mediaHashesFromPayload,
  passageDragPayload,
  serviceItemFromPayload,
  songDragPayload,
} from './drag.ts'
import { findMediaItem, type MediaFile, serviceItemForPreview, songPreviewItem } from './items.ts'

const hashOf = (n: number) => n.toString(16).padStart(64, '0')
const KINDS = ['image', 'image', 'video', 'video'] as const
const mediaItems = KINDS.map((kind, n): MediaFile => ({ kind, hash: hashOf(n), originalName: `file${n}` }))
const song = { id: 'grace', title: 'Grace', slides: [] }
const context = { songs: [song], mediaItems, t: translator('en') }
const dropFiles = (...files: number[]) =>
  serviceItemFromPayload(mediaDragPayload(files.map(hashOf))!, context)

it('makes only payloads that the drop accepts', () => {
  const hashes = Array.from({ length: 25 }, (_, n) => hashOf(n))
  const many = parseDragPayload(JSON.parse(JSON.stringify(mediaDragPayload(['no hash', ...hashes]))))
  expect(many && mediaHashesFromPayload(many)).toEqual(hashes.slice(0, 20))
  expect(passageDragPayload('kjv', ' Ps 23 ', 'kjv')?.extra).toEqual({ ref: 'Ps 23', secondary: null })
  const refused = [
    songDragPayload({ id: '../x' }),
    passageDragPayload('kjv', 'x'.repeat(201)),
    mediaDragPayload(['x']),
  ]
  expect(refused).toEqual([null, null, null])
})

it.each([
  [[0], 'image', 'file0', ['file0']],
  [[1, 9, 0, 1], 'image', '2 images', ['1/2', '2/2']],
  [[3, 2], 'video', '2 videos', ['file3', 'file2']],
  [[0, 2], 'image', '2 media files', ['1/2', '2/2']],
])('makes one item of the dropped files %j', async (files, type, title, labels) => {
  expect(await dropFiles(...files)).toMatchObject({ type, title, slides: labels.map((label) => ({ label })) })
})

it('reuses the row of a song or a single file, never a slideshow', async () => {
  const preview = songPreviewItem(song)
  const row = serviceItemForPreview([], preview)
  const [single, slideshow] = [(await dropFiles(0))!, (await dropFiles(1, 0))!]
  expect(row.id).not.toBe(song.id)
  expect(serviceItemForPreview([single, row], preview)).toBe(row)
  expect(serviceItemForPreview([slideshow, single], (await dropFiles(0))!)).toBe(single)
  expect(findMediaItem([slideshow], hashOf(1))).toBeUndefined()
})
