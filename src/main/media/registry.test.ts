/*
 * Tests the media registry on real files and a real database, mostly by comparing three views: the
 * records in `list`, the path from `resolve`, and the files under the root. They have to agree
 * after each success, failure or race. Races are staged by hooking the record lookup, which a
 * registration makes after hashing the source and before copying it.
 */
import { createHash, randomBytes } from 'node:crypto'
import {
  appendFileSync,
  existsSync,
  mkdirSync,
  readFileSync,
  rmSync,
  truncateSync,
  utimesSync,
  writeFileSync,
} from 'node:fs'
import { basename, join } from 'node:path'
import { describe, expect, test, vi } from 'vitest'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { damagedCopies } from '../support/damage.fixture.ts'
import { IMAGE_BYTES_MAX, imageBytesExt, MEDIA_EXTENSIONS } from './file-types.ts'
import { filesUnder, openLibraries, PNG } from './libraries.fixture.ts'
import { resolveMediaFile } from './paths.ts'
import type { MediaStore } from './registry.ts'

const sha256 = (content: string | Buffer) => createHash('sha256').update(content).digest('hex')
const UNKNOWN = 'ab'.repeat(32)

/** That is when the next registration looks its record up. */
function betweenHashingAndCopying(store: MediaStore, act: () => unknown): void {
  // Bound, because it is called below without its object.
  const getMedia = store.getMedia.bind(store)
  store.getMedia = (hash) => {
    // Put back before `act` runs, so the hook fires once and lookups that follow from `act` go
    // straight to the store. The record is read before `act`, so the registration goes on with
    // what was true until then.
    store.getMedia = getMedia
    const record = getMedia(hash)
    act()
    return record
  }
}

describe('registering', () => {
  test('copies the content once, and the first record wins', async () => {
    const { media, pick } = openLibraries()
    const content = randomBytes(2_500_000)
    const hash = sha256(content)
    const source = pick('Sunrise.PNG', content)
    const record = await media.register(source)
    expect(record).toMatchObject({ hash, ext: 'png', kind: 'image', originalName: 'Sunrise.PNG' })
    // The same bytes under a video name still answer the first record, with its "png", its kind
    // and its name.
    expect(await media.register(pick('other.mp4', content))).toEqual(record)

    const stored = join(media.root, hash.slice(0, 2), `${hash}.png`)
    expect([media.list(), media.resolve(hash), filesUnder(media.root)]).toEqual([[record], stored, [stored]])
    expect([stored, source].map((file) => sha256(readFileSync(file)))).toEqual([hash, hash])
  })

  test('refuses what is no media file', async () => {
    const { media, pick } = openLibraries()
    // The second argument has a good extension, but the type is taken from the source path, so it
    // does not help. A name that is nothing but ".png" is refused too.
    for (const name of ['page.html', 'noext', '.png'])
      await expect(media.register(pick(name, 'x'), 'a.png')).rejects.toThrow('Unsupported media type')
    // Nothing has this path yet, so the first attempt fails on the missing file. The second finds
    // a folder whose name passes the extension check.
    const folder = `${pick('a', 'x')}.mp4`
    await expect(media.register(folder)).rejects.toThrow('ENOENT')
    mkdirSync(folder)
    await expect(media.register(folder)).rejects.toThrow('Not a file')
    expect([media.list(), filesUnder(media.root)]).toEqual([[], []])
  })

  test.each([
    ['vanished', (file: string) => rmSync(file)],
    ['was cut short', (file: string) => truncateSync(file, 2)],
  ])('restores a stored file that %s, under its first extension', async (_what, damage) => {
    const { media, pick } = openLibraries()
    const record = await media.register(pick('a.mp4', 'video'))
    const stored = media.resolve(record.hash) ?? ''
    damage(stored)
    // The record stays listed while `resolve` answers null: the file is absent, or has 2 bytes
    // where the record says 5.
    expect([media.resolve(record.hash), media.list()]).toEqual([null, [record]])
    // The destination comes from the known record, so the copy returns as ".mp4" although the new
    // source is a ".mov".
    expect(await media.register(pick('b.mov', 'video'))).toEqual(record)
    expect([media.resolve(record.hash), readFileSync(stored, 'utf8')]).toEqual([stored, 'video'])
  })

  test('corrects a record with a wrong size', async () => {
    const { media, repo, pick } = openLibraries()
    const record = await media.register(pick('a.mp4', 'video'))
    // Inserting leaves an existing record alone, so the wrong size can only be planted after a
    // deletion.
    repo.deleteMedia(record.hash)
    repo.insertMedia({ ...record, size: 2 })
    await media.register(pick('b.mp4', 'video'))
    expect(media.list()).toEqual([record])
  })

  test.each([
    ['grows', (file: string) => appendFileSync(file, 'more')],
    ['is filled in', (file: string) => (writeFileSync(file, 'VIDEO'), utimesSync(file, 1, 1))],
  ])('keeps nothing of a file that %s meanwhile', async (_what, change) => {
    const { media, repo, pick } = openLibraries()
    const source = pick('a.mp4', 'video')
    // "VIDEO" is as long as "video", so the size cannot give that change away. The modification
    // time set to one second after the epoch does.
    betweenHashingAndCopying(repo, () => change(source))
    await expect(media.register(source)).rejects.toThrow('The file changed')
    expect([media.list(), filesUnder(media.root)]).toEqual([[], []])
  })

  test('keeps no file whose record could not be written', async () => {
    const { media, db, pick } = openLibraries()
    // Reads still work and writes fail. The registration therefore gets as far as copying the
    // file, and has to remove it again when the record is refused.
    db.exec('PRAGMA query_only = ON')
    await expect(media.register(pick('a.mp4', 'video'))).rejects.toThrow('readonly')
    expect(filesUnder(media.root)).toEqual([])
  })

  test('takes PNG and JPEG bytes and leaves no temporary file', async () => {
    const { media } = openLibraries()
    const record = await media.registerImageBytes(PNG, 'é'.repeat(300))
    // The name of 300 characters is cut to 255.
    expect(record).toMatchObject({ hash: sha256(PNG), ext: 'png', size: 11, originalName: 'é'.repeat(255) })
    // The bytes pass through a file under ".tmp" in the same root, which would show up here if it
    // were left behind.
    expect(filesUnder(media.root)).toEqual([media.resolve(record.hash)])
    await expect(media.registerImageBytes(Buffer.from('<svg></svg>'), 'a')).rejects.toThrow(
      'Unsupported image data',
    )

    // The four bytes are repeated until the buffer has the wanted size.
    const jpeg = (size: number) => Buffer.alloc(size, 'ffd8ffe0', 'hex')
    // Only the first is accepted. The others are one byte shorter than that, one byte over the
    // limit, and a plain array instead of a byte array.
    const kinds = [jpeg(8), jpeg(7), jpeg(IMAGE_BYTES_MAX + 1), [...PNG]].map(imageBytesExt)
    expect(kinds).toEqual(['jpg', null, null, null])
  })

  test('damaged and renamed files, many at once, leaves one true file for each record', async () => {
    const { media, pick } = openLibraries()
    const extensions = Object.values(MEDIA_EXTENSIONS).flat()
    const copies = [...damagedCopies(PNG, 1000)]
    // Extensions are dealt out in turn, so the name of a file says nothing about its content.
    const paths = copies.map((bytes, index) =>
      pick(`${index}.${extensions[index % extensions.length]}`, bytes),
    )
    const records = await Promise.all(paths.map((path) => media.register(path)))

    // `Promise.all` keeps the order, so each record can be held against the copy it was made from.
    expect(records.map(({ hash }) => hash)).toEqual(copies.map(sha256))
    const files = filesUnder(media.root)
    // Compared with the records and not with the number of copies, because equal contents share
    // one record and one file.
    expect(files.toSorted()).toEqual(
      media
        .list()
        .map(({ hash }) => media.resolve(hash) ?? '')
        .toSorted(),
    )
    // Each file name has to carry the hash of the bytes really in it, which a mixed-up or
    // half-finished copy would not match.
    for (const file of files) expect(basename(file)).toContain(sha256(readFileSync(file)))
  })
})

describe('deleting', () => {
  test('removes record and copy, but not while something stored refers to them', async () => {
    const { media, repo, pick } = openLibraries()
    const source = pick('a.png', 'a')
    const { hash } = await media.register(source)
    const other = await media.register(pick('b.png', 'b'))
    // A theme that holds the hash is enough to count as a stored reference.
    repo.replaceThemes(DEFAULT_THEMES.map((theme) => ({ ...theme, backgroundMedia: other.hash })))

    expect(await media.delete(other.hash)).toEqual({ ok: false, reason: 'in-use' })
    expect(await media.delete(hash)).toEqual({ ok: true })
    expect(await media.delete(hash)).toEqual({ ok: false, reason: 'not-found' })
    expect([media.list(), filesUnder(media.root)]).toEqual([[other], [media.resolve(other.hash)]])
    expect(existsSync(source)).toBe(true)
  })

  test('succeeds when the file is gone or cannot be removed', async () => {
    const { media, pick } = openLibraries()
    using warn = vi.spyOn(console, 'warn').mockReturnValue()
    // In the first round the file is simply gone, which is no failure and gives no warning. In the
    // second a folder stands in its place: it cannot be removed as a file, so one warning is
    // logged, and the record is deleted all the same.
    for (const blocked of [false, true]) {
      const { hash } = await media.register(pick('a.png', 'a'))
      const stored = media.resolve(hash) ?? ''
      rmSync(stored)
      if (blocked) mkdirSync(stored)
      expect([await media.delete(hash), media.list()]).toEqual([{ ok: true }, []])
      expect(warn).toHaveBeenCalledTimes(Number(blocked))
    }
  })

  test('waits for a registration of the same content that has begun', async () => {
    const { media, repo, pick } = openLibraries()
    const source = pick('a.mp4', 'video')
    const record = await media.register(source)
    // With the file gone, the second registration has to copy again, which gives the deletion
    // something to collide with.
    rmSync(media.resolve(record.hash) ?? '')
    let deletion: Promise<unknown> | undefined
    // The deletion starts while the registration holds the queue of this hash, so it has to wait
    // its turn. Its promise is kept and awaited only later. If it ran at once, the copy would land
    // after the removal and stay without a record.
    betweenHashingAndCopying(repo, () => (deletion = media.delete(record.hash)))
    await media.register(source)
    expect(await deletion).toEqual({ ok: true })
    expect([media.list(), filesUnder(media.root)]).toEqual([[], []])
  })
})

test('no hash or extension leads out of the library', async () => {
  const { media, repo } = openLibraries()
  // The second one has the right length, but upper-case digits are refused.
  for (const hash of ['../../etc/passwd', UNKNOWN.toUpperCase()]) {
    expect(() => resolveMediaFile(media.root, hash, 'png')).toThrow('Invalid media hash')
    await expect(media.delete(hash)).rejects.toThrow('Invalid media hash')
    expect(media.resolve(hash)).toBeNull()
  }
  for (const ext of ['exe', 'PNG', 'png/../../x'])
    expect(() => resolveMediaFile(media.root, UNKNOWN, ext)).toThrow('Invalid media extension')
  // Written straight into the store, since registering would not accept such an extension.
  // `resolve` has to answer null for it instead of throwing.
  repo.insertMedia({
    hash: UNKNOWN,
    ext: 'png/../x',
    kind: 'image',
    originalName: '',
    size: 0,
    createdAt: '',
  })
  expect(media.resolve(UNKNOWN)).toBeNull()
})
