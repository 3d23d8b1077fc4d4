/*
 * Checks the media table and the search that tells whether stored content still uses a file. One
 * case for each kind of content stores the same hash in its own way, and a single assertion then
 * covers them all. The hash is 64 letters because anything of another shape is rejected.
 */
import { expect, test } from 'vitest'
import type { MediaRecord } from '#core/library/media.ts'
import { DEFAULT_PROP } from '#core/show/prop.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { deck, item, openTestLibrary, slide, song } from '../library.fixture.ts'
import type { Repository } from '../repository.ts'

const hash = 'a'.repeat(64)
const slides = [slide({ kind: 'image', mediaPath: hash })]

test('the first record of a content stays, and the newest is listed first', () => {
  const { repo } = openTestLibrary()
  // The size, 2 to the power of 33, does not fit in 32 bits and must read back exactly.
  const first: MediaRecord = {
    hash,
    ext: 'png',
    kind: 'image',
    originalName: 'a.png',
    size: 2 ** 33,
    createdAt: '2026-01-01',
  }
  const later = { ...first, hash: 'b'.repeat(64), createdAt: '2026-02-01' }
  // The third record repeats the first hash with another extension and must be ignored, as the
  // listing shows.
  for (const record of [first, later, { ...first, ext: 'jpg' }]) repo.insertMedia(record)
  expect(repo.listMedia()).toStrictEqual([later, first])
  // The first deletion removes the row and answers true; the second finds nothing and answers
  // false.
  expect([repo.deleteMedia(hash), repo.deleteMedia(hash), repo.getMedia(hash)]).toEqual([true, false, null])
  expect(() => repo.deleteMedia('../x')).toThrow('Invalid media hash')
})

test.each(
  Object.entries<(repo: Repository) => void>({
    'a saved service': (repo) => repo.saveService('s', 'Sunday', null, [item('i', { slides })]),
    'a song': (repo) => repo.upsertSong(song('a', { slides })),
    'a theme': (repo) => repo.replaceThemes([{ ...DEFAULT_THEMES[0], backgroundMedia: hash }]),
    'a prop': (repo) => repo.replaceProps([{ ...DEFAULT_PROP, id: 'p', name: '', kind: 'image', hash }]),
    'a macro': (repo) =>
      repo.replaceMacros([{ id: 'm', name: 'M', color: 'pink', actions: [{ type: 'audioPlay', hash }] }]),
    'a deck': (repo) => repo.upsertDeck(deck('d', [hash])),
    'the standby screen': (repo) =>
      repo.saveAppSettings({ standby: { kind: 'media', hash, mediaKind: 'image' } }),
  }),
)('a file is referenced by %s', (_, store) => {
  const { repo } = openTestLibrary()
  store(repo)
  // The search uses GLOB, where '*' would match any text. It must be turned away as no hash before
  // it gets there.
  expect([hash, 'b'.repeat(64), '*'].map(repo.isMediaReferenced)).toEqual([true, false, false])
})

test('a tombstone references nothing', () => {
  const { db, repo } = openTestLibrary()
  repo.upsertSong(song('a', { slides }))
  // The row still contains the hash in its slides; only the deletion mark excludes it from the
  // search.
  db.exec("UPDATE songs SET deleted_at = 't'")
  expect(repo.isMediaReferenced(hash)).toBe(false)
})
