/*
 * Tests the media and font channels with real libraries, while the file dialog, the outputs and
 * the check for media in use are faked and the font service is offline. `ask` sets the files that
 * the next dialog will answer and then calls the handler of a channel. The recorded dialogs and
 * broadcasts show what a request has set off besides its answer.
 */
import { truncateSync, writeFileSync } from 'node:fs'
import { expect, test, vi } from 'vitest'
import type { RequestChannel } from '#bridge/channels.ts'
import { translator } from '#i18n/index.ts'
import { fontOf } from '../fonts/font-file.fixture.ts'
import { offline } from '../fonts/google-service.fixture.ts'
import { VIDEO_EXTENSIONS } from '../media/file-types.ts'
import { openLibraries, PNG } from '../media/libraries.fixture.ts'
import { PDF_MAX_BYTES } from '../media/read-pdf.ts'
import type { OpenDialogOptions } from '../shell/desktop.ts'
import { registerMediaIpc } from './media.ts'

function start() {
  const libraries = openLibraries({ catalog: offline })
  const handlers = new Map<RequestChannel, (...args: unknown[]) => unknown>()
  const dialogs: OpenDialogOptions[] = []
  const onAir = new Set<string>()
  const broadcast = vi.fn()
  // What the next dialog answers, where an empty list stands for Cancel. Each `ask` sets it anew,
  // so no choice carries over to the next request.
  let chosen: string[] = []
  registerMediaIpc({
    ...libraries,
    storageReady: Promise.resolve(),
    handle: (channel, handler) => void handlers.set(channel, handler),
    mainT: () => translator('en'),
    showOpen: async (options) => {
      dialogs.push(options)
      return { canceled: chosen.length === 0, filePaths: chosen }
    },
    controller: { isMediaInUse: (hash) => onAir.has(hash) },
    outputs: { broadcast },
  })
  const ask = async (channel: RequestChannel, argument?: unknown, files: string[] = []) => {
    chosen = files
    return handlers.get(channel)?.(argument)
  }
  return { ...libraries, ask, dialogs, onAir, broadcast }
}

// The value "pdf" has a dialog of its own but is no media kind, so it is refused here. The GIF
// bytes are a proper byte array, yet not of an accepted image type.
test.each<[RequestChannel, unknown, string]>([
  ['pick-media-file', 'document', 'Invalid media type'],
  ['pick-media-files', 'pdf', 'Invalid media type'],
  ['media-delete', '../x', 'Invalid media hash'],
  ['media-register-image', { name: 'a', bytes: Buffer.from('GIF89a....') }, 'Invalid image'],
  ['media-register-image', null, 'Invalid image'],
  ['fonts-add-google', 'Lora"', 'Invalid font family'],
  ['font-delete', '../x', 'Invalid font id'],
])('%s refuses %j before anything happens', async (channel, argument, message) => {
  const { ask, dialogs, requests, broadcast } = start()
  await expect(ask(channel, argument)).rejects.toThrow(message)
  // The refusal has to come first: no dialog was opened, nothing was requested and the outputs
  // were not told.
  expect([dialogs, requests, broadcast.mock.calls]).toEqual([[], [], []])
})

test('a pick answers the files of the asked kind in order, and skips those that fail', async () => {
  const { ask, pick, dialogs } = start()
  using warn = vi.spyOn(console, 'warn').mockReturnValue()
  // Four files give two answers: bad.exe fails and leaves a warning, and c.png is added to the
  // library but left out because videos were asked for.
  const files = [pick('b.mp4', 'b'), pick('bad.exe', 'x'), pick('c.png', 'c'), pick('a.mov', 'a')]
  expect(await ask('pick-media-files', 'video', files)).toMatchObject([{ ext: 'mp4' }, { ext: 'mov' }])
  expect(warn).toHaveBeenCalledWith('[media] register failed', files[1], 'Unsupported media type')
  // This file has the same content as b.mp4, so it adds no new entry and its record is that of the
  // video. The filter for images drops it, which leaves null.
  expect(await ask('pick-media-file', 'image', [pick('renamed.png', 'b')])).toBeNull()
  expect(await ask('pick-media-files', 'audio')).toEqual([])
  // A file was chosen but none could be added, so the request fails instead of answering null as
  // after Cancel.
  await expect(ask('pick-media-file', 'image', ['/unplugged/stick.png'])).rejects.toThrow(
    'No file could be added',
  )
  // These are b.mp4, c.png and a.mov.
  expect(await ask('media-list')).toHaveLength(3)
  expect(dialogs).toMatchObject([
    { title: 'Choose videos', multiple: true, filters: [{ name: 'Videos', extensions: VIDEO_EXTENSIONS }] },
    { title: 'Choose an image', multiple: false },
    { title: 'Choose audio files', multiple: true },
    { title: 'Choose an image' },
  ])
})

test('a generated image is stored, and cannot be deleted while the show uses it', async () => {
  const { ask, media, onAir } = start()
  // A name of blanks is empty once trimmed, so the image gets the fallback name.
  const record = await ask('media-register-image', { name: '  ', bytes: PNG })
  expect(record).toMatchObject({ originalName: 'image' })
  const hash = media.list()[0]?.hash ?? ''
  onAir.add(hash)
  expect(await ask('media-delete', hash)).toEqual({ ok: false, reason: 'in-use' })
  // A malformed hash is answered with null when reading, although the same value is refused when
  // deleting.
  expect([await ask('get-media', hash), await ask('get-media', '../x')]).toEqual([record, null])
  onAir.clear()
  expect(await ask('media-delete', hash)).toEqual({ ok: true })
})

test('a PDF is answered with its name and bytes', async () => {
  const { ask, pick } = start()
  const pickPdf = (...files: string[]) => ask('pick-pdf', undefined, files)
  const report = pick('Report.PDF', '%PDF-1.7')
  expect(await pickPdf(report)).toEqual({ name: 'Report', data: Buffer.from('%PDF-1.7') })
  // The bare letters "%PDF" without the rest of the header are not enough.
  expect(await pickPdf(pick('text.pdf', '%PDF'))).toEqual({ error: 'not-pdf' })
  // Stretches the file to one byte over the limit without the test having to build that much
  // content.
  truncateSync(report, PDF_MAX_BYTES + 1)
  expect([await pickPdf(report), await pickPdf()]).toEqual([{ error: 'too-large' }, null])
})

test('the outputs hear of every font change, also of one that failed', async () => {
  const { ask, pick, fonts, broadcast } = start()
  // The first is a cancelled dialog and the second a catalogue that cannot be fetched offline.
  // Neither changes a font, so the outputs hear nothing.
  expect([await ask('fonts-add-files'), await ask('fonts-google-catalog')]).toEqual([null, null])
  expect(broadcast).not.toHaveBeenCalled()

  const files = Array<string>(200).fill(pick('a.ttf', 'no font'))
  // Of the 200 paths only the first 144 are handed to the library, and as none holds a font, each
  // of them is rejected.
  expect(await ask('fonts-add-files', undefined, files)).toHaveProperty('rejected.length', 144)
  // Deleting an unknown font is no error, and it is still followed by a broadcast.
  expect(await ask('font-delete', 'font-none')).toEqual([])
  // A plain file in place of the font directory makes both additions below fail.
  writeFileSync(fonts.root, 'in the way of the directory')
  await expect(ask('fonts-add-files', undefined, [pick('b.ttf', fontOf('Lora'))])).rejects.toThrow('EEXIST')
  await expect(ask('fonts-add-google', 'Abel')).rejects.toThrow('EEXIST')
  // One broadcast each for the rejected files, the deletion and the two failures.
  expect(broadcast).toHaveBeenCalledTimes(4)
})
