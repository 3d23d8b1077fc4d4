/*
 * Runs the migration from file paths to media hashes against a real database and real files. The
 * first test covers which references change and which stay. The other two cover the stored marker,
 * which decides whether a start migrates at all: it is written only after a complete run and
 * cleared by an import.
 */
import { rmSync, writeFileSync } from 'node:fs'
import { relative } from 'node:path'
import { beforeEach, expect, test, vi } from 'vitest'
import type { Slide } from '#core/slide.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { openLibraries, PNG } from './libraries.fixture.ts'
import { migrateMediaReferences, migrateMediaReferencesOnce } from './migrate-references.ts'

/**
 * Ids come from the position alone, so expected slides can be built with the same call, with a
 * hash in place of a path.
 */
const slidesOf = (...paths: string[]): Slide[] =>
  paths.map((mediaPath, index) => ({ id: `s${index}`, label: '', lines: [], kind: 'image', mediaPath }))
const themeWith = (backgroundMedia: string) => ({ ...DEFAULT_THEMES[0], backgroundMedia })

beforeEach(() => {
  // Keeps the output quiet and lets the tests inspect the calls. Vitest runs the function returned
  // below after each test.
  for (const level of ['log', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
  return () => vi.restoreAllMocks()
})

test('paths of existing files become hashes, and everything else stays', async () => {
  const { repo, media, pick } = openLibraries()
  const [image, page] = [pick('a.png', PNG), pick('page.html', 'x')]
  // In order: a missing file, a relative path, an existing file of an unsupported type twice, and
  // text shaped like a hash. The repeated page shows that a path is tried once per run, as only
  // one warning is expected.
  const staying = [`${image}.gone.png`, relative('.', image), page, page, 'a'.repeat(64)]
  repo.replaceServiceItems([
    { id: 'mixed', type: 'image', title: 'Mixed', slides: slidesOf(image, ...staying, image) },
    { id: 'plain', type: 'image', title: 'Plain', slides: slidesOf(...staying) },
  ])
  repo.saveService('late', 'Late', null, [
    { id: 'old', type: 'image', title: 'Old', slides: slidesOf(image) },
  ])
  repo.upsertSong({ id: 'song', title: 'Song', artist: '', slides: slidesOf(image) })
  repo.replaceThemes([themeWith(image), ...DEFAULT_THEMES.slice(1)])

  // Four records change: "mixed", "old" in the saved service, the song and the first theme.
  // "plain" is not counted, and the two replaced slides of "mixed" count as one record.
  expect(await migrateMediaReferences(repo, media)).toBe(4)
  expect(media.list()).toMatchObject([{ originalName: 'a.png' }])
  const hash = media.list()[0]?.hash ?? ''
  expect([...repo.listServiceItems(), ...repo.listSongs()].map(({ slides }) => slides)).toEqual([
    slidesOf(hash, ...staying, hash),
    slidesOf(...staying),
    slidesOf(hash),
  ])
  expect(repo.listServiceItems('late')[0]?.slides).toEqual(slidesOf(hash))
  expect(repo.listThemes()).toEqual([themeWith(hash), ...DEFAULT_THEMES.slice(1)])
  expect(console.warn).toHaveBeenCalledExactlyOnceWith(
    '[media] could not migrate',
    page,
    'Unsupported media type',
  )
})

test('start-up migrates until it has succeeded, and again only after an import', async () => {
  const { db, repo, media, pick } = openLibraries()
  const image = pick('a.png', PNG)
  const migrates = async (imported: boolean) => {
    // Puts the path back before each run, so the answer tells whether this very run replaced it.
    repo.replaceThemes([themeWith(image)])
    await migrateMediaReferencesOnce(repo, media, imported)
    return repo.listThemes()[0]?.backgroundMedia !== image
  }
  // Listing the songs now throws. Themes come after songs, so the theme still holds its path and
  // no marker is written.
  db.exec('ALTER TABLE songs RENAME TO away')
  expect(await migrates(false)).toBe(false)
  expect(console.error).toHaveBeenCalledWith('[media] reference migration failed', expect.any(Error))
  db.exec('ALTER TABLE away RENAME TO songs')
  // The first run succeeds and sets the marker, the second stops at the marker, and the third
  // clears it because of the import.
  expect([await migrates(false), await migrates(false), await migrates(true)]).toEqual([true, false, true])
})

test('a file that could not be stored is tried again at the next start, one of an unknown type is not', async () => {
  const { repo, media, pick } = openLibraries()
  // With nothing to migrate this run is complete and sets the marker, so the next one has to be
  // told of an import.
  await migrateMediaReferencesOnce(repo, media, false)
  repo.upsertSong({ id: 'song', title: 'Song', slides: slidesOf(pick('a.png', PNG), pick('page.html', 'x')) })
  // A file where the media folder should be makes the copy fail, which leaves the marker cleared
  // for the next start.
  writeFileSync(media.root, 'in the way')
  await migrateMediaReferencesOnce(repo, media, true)

  rmSync(media.root)
  await migrateMediaReferencesOnce(repo, media, false)
  expect(repo.listSongs()[0]?.slides[0]?.mediaPath).toMatch(/^[\da-f]{64}$/)
  // The page failed again in this run, yet the marker is a date: an unsupported type does not keep
  // the migration open.
  expect(repo.getKv('mediaRefsMigrated')).toMatch(/^\d{4}-/)
})
