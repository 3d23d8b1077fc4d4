/*
 * Checks what a library receives at start: the samples on the very first one, and later the
 * built-in themes it was not yet offered. Opening the same folder a second time stands for a later
 * start.
 */
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { SAMPLE_SONGS } from '#core/songs/sample-songs.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { addNewBuiltInThemes, prepareLibrary } from './first-run.ts'
import { idsOf, openTestLibrary } from './library.fixture.ts'

const prepare = ({ repo, dir, migration }: ReturnType<typeof openTestLibrary>) =>
  prepareLibrary(repo, dir, migration, { songs: SAMPLE_SONGS, themes: DEFAULT_THEMES })

test('only a brand-new install gets the samples', () => {
  const first = openTestLibrary()
  const { repo } = first
  expect(prepare(first)).toEqual({ legacy: null, seeded: true })
  expect([repo.listSongs(), repo.listThemes()]).toEqual([SAMPLE_SONGS, DEFAULT_THEMES])
  expect(repo.getSetting('activeThemeId', '')).toBe('default-dark')

  for (const { id } of SAMPLE_SONGS) repo.deleteSong(id)
  repo.replaceThemes([])
  expect(prepare(openTestLibrary(first.dir)).seeded).toBe(false)

  // A lone bracket is no valid JSON, so the import fails, yet its result is not null, which alone
  // withholds the samples from this new library.
  const upgraded = openTestLibrary()
  writeFileSync(join(upgraded.dir, 'songs.json'), '[')
  expect(prepare(upgraded)).toMatchObject({ legacy: { hadLegacy: true, imported: [] }, seeded: false })
})

test.each([null, '{ corrupt', '{}'])('later built-in themes are offered once (recorded: %s)', (recorded) => {
  const { repo } = openTestLibrary()
  if (recorded) repo.setKv('builtInThemeIds', recorded)
  const [dark] = DEFAULT_THEMES
  const own = [
    { ...dark, name: 'Edited' },
    { ...dark, id: 'custom' },
  ]
  // Without a usable record the four original ids count as offered, so only the themes from the
  // fifth on are added.
  const later = DEFAULT_THEMES.slice(4)
  repo.replaceThemes(own)
  expect(addNewBuiltInThemes(repo, DEFAULT_THEMES)).toEqual(idsOf(later))
  expect(repo.listThemes()).toEqual([...own, ...later])

  repo.replaceThemes(own)
  // The offer is now recorded, so the call has to return before its transaction; a write would
  // throw here.
  repo.db.exec('PRAGMA query_only = ON')
  expect(addNewBuiltInThemes(repo, DEFAULT_THEMES)).toEqual([])
  expect(repo.listThemes()).toEqual(own)
})

test('an empty theme list stays empty', () => {
  const { repo } = openTestLibrary()
  expect(addNewBuiltInThemes(repo, DEFAULT_THEMES)).toEqual([])
  expect(repo.getKv('builtInThemeIds')).toBe(JSON.stringify(idsOf(DEFAULT_THEMES)))
})
