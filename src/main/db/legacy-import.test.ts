/*
 * Runs the import of the earlier JSON files against real folders and libraries. Each test writes
 * its files beside a new library, calls `run`, and then looks at three things: the result, what
 * the repository stored and which files are left under which name. Together they pin down that one
 * file's bad content costs only that file, that a late import yields to newer work, and that a
 * database failure undoes everything.
 */
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, onTestFinished, test, vi } from 'vitest'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { parseServiceItemsInput, parseSongInput, parseThemesInput } from './input.ts'
import { hasLegacyData, importLegacyJson } from './legacy-import.ts'
import { bible, idsOf, item, openTestLibrary, slide, song } from './library.fixture.ts'

const UUID = expect.stringMatching(/^[\da-f-]{36}$/) as string

/** A text is written as it is, everything else as JSON. */
function legacyFolder(files: Record<string, unknown>) {
  const opened = openTestLibrary()
  for (const [name, content] of Object.entries(files)) {
    writeFileSync(join(opened.dir, name), typeof content === 'string' ? content : JSON.stringify(content))
  }
  // Matches `.json` anywhere in the name, so files moved aside to a `.bak` name are listed too.
  const left = () =>
    readdirSync(opened.dir)
      .filter((name) => name.includes('.json'))
      .toSorted()
  return { ...opened, left, run: () => importLegacyJson(opened.dir, opened.repo) }
}

test('what can be used is stored and moved aside; the rest stays as it is', () => {
  const mine = song('mine-1', {
    artist: 'Me',
    slides: [{ id: 'v', label: 'V', lines: ['La'] }, slide({ kind: 'image', mediaPath: 'C:\\a.png' })],
  })
  // The index lists 17-abc twice and the last entry wins, which supplies the name that the Bible's
  // own file leaves empty. The name with `%2f` yields no valid id, so that file is no legacy file
  // at all: it is neither imported nor reported as failed.
  const { repo, dir, run, left } = legacyFolder({
    'songs.json': [mine],
    'service.json': [item('odd id!')],
    'themes.json': '{ corrupt',
    'active-theme.json': { id: '../x' },
    'settings.json': { remoteEnabled: true, remotePort: 8123, remoteLan: true },
    'bibles.json': [null, { id: '17-abc', name: 'Old' }, { id: '17-abc', name: 'Listed', abbreviation: 'L' }],
    'bible-17-abc.json': { ...bible('other'), name: '' },
    'bible-unlisted.json': { books: [] },
    'bible-..%2f.json': bible('x'),
  })
  // The order matters: fixed files come first, then the Bibles, and the index that names them
  // last.
  const imported = [
    'songs',
    'service',
    'active-theme',
    'settings',
    'bible-17-abc',
    'bible-unlisted',
    'bibles',
  ].map((name) => `${name}.json`)
  expect(run()).toMatchObject({ hadLegacy: true, imported, failed: [{ file: 'themes.json' }] })
  expect(left()).toEqual(
    [...imported.map((name) => `${name}.bak`), 'themes.json', 'bible-..%2f.json'].toSorted(),
  )
  expect(readFileSync(join(dir, 'themes.json'), 'utf8')).toBe('{ corrupt')

  expect(repo.listSongs()).toEqual([mine])
  expect(repo.listServiceItems()).toEqual([{ ...item('odd id!'), id: UUID }])
  // The file has the right shape and so counts as imported, although its id is refused and no
  // setting is written.
  expect(repo.getSetting('activeThemeId', 'unset')).toBe('unset')
  expect(repo.getAppSettings()).toMatchObject({ remoteEnabled: true, remotePort: 8123, remoteLan: false })
  // The id comes from the file name, not from the `other` inside the file.
  expect(repo.loadBible('17-abc')).toEqual({ ...bible('17-abc'), name: 'Listed', abbreviation: 'L' })
  expect(repo.loadBible('unlisted')?.name).toBe('unlisted')
})

test('a folder without legacy files is left alone', () => {
  const { dir, run } = legacyFolder({ 'bible-.json': [], 'other.json': [] })
  expect(hasLegacyData(dir)).toBe(false)
  expect(run()).toEqual({ hadLegacy: false, imported: [], failed: [] })
})

test('what is no regular file is not read', () => {
  const { dir, run } = legacyFolder({})
  // A folder of that name exists as far as the search for legacy files goes, so it is only refused
  // when it is about to be read.
  mkdirSync(join(dir, 'songs.json'))
  expect(run().failed).toEqual([{ file: 'songs.json', error: 'not a regular file' }])
})

test('a file that could not be moved is only moved the next time', () => {
  // Fixes the clock, because the time becomes part of the backup's name when `.bak` is already
  // taken.
  vi.setSystemTime(1000)
  onTestFinished(() => void vi.useRealTimers())
  const { repo, dir, run, left } = legacyFolder({ 'service.json': [item('old')], 'service.json.bak': [] })
  // Occupies the very name the move will choose, so the rename fails after the content was
  // committed.
  mkdirSync(join(dir, 'service.json.1000.bak'))
  expect(run().failed[0]?.error).toMatch(/^imported but not renamed: E/)

  // A second import would find the running order empty and fill it again; that it stays empty
  // shows the file was only moved.
  repo.replaceServiceItems([])
  vi.setSystemTime(2000)
  expect(run()).toMatchObject({ imported: ['service.json'], failed: [] })
  expect(left()).toContain('service.json.2000.bak')
  expect(repo.listServiceItems()).toEqual([])
})

test('a file that imports late overwrites no newer work', () => {
  const [dark] = DEFAULT_THEMES
  const { repo, run } = legacyFolder({
    'service.json': [item('old')],
    'themes.json': [
      { ...dark, name: 'Old' },
      { ...dark, id: 'mine' },
    ],
    'active-theme.json': { id: 'mine' },
    'settings.json': { remoteEnabled: true, remotePort: 8123 },
  })
  repo.replaceServiceItems([item('new')])
  repo.replaceThemes([dark])
  repo.setSetting('activeThemeId', dark.id)
  repo.saveAppSettings({ remoteEnabled: false })

  expect(run().failed).toEqual([])
  expect(repo.listServiceItems()).toEqual([item('new')])
  // The running order in use is not empty, so the old one is kept as a saved service beside it.
  expect(repo.listSavedServices().map(({ id }) => repo.listServiceItems(id))).toEqual([[item('old')]])
  expect(repo.listThemes()).toEqual([dark, { ...dark, id: 'mine' }])
  expect(repo.getSetting('activeThemeId', '')).toBe(dark.id)
  // Settings are decided key by key: `remoteEnabled` was already stored and stays, while the unset
  // port is taken from the file.
  expect(repo.getAppSettings()).toMatchObject({ remoteEnabled: false, remotePort: 8123 })
})

test('odd records are stored so that they can be saved again', () => {
  // Null is dropped, which leaves four slides. Of these only `a:p:1` has an id that may stay; the
  // space in `verse 1` and the missing ids lead to new ones.
  const slides = [slide({ id: 'verse 1' }), slide({ id: 'a:p:1' }), null, { kind: 'evil' }, { kind: 'live' }]
  const odd = { id: 7, title: 17, artist: {}, songId: [], themeId: {}, type: 'script', sections: 1, slides }
  const entries = [null, 3, 'text', true, odd, { slides: 'none' }]
  const { repo, run } = legacyFolder({
    'songs.json': entries,
    'service.json': entries,
    'themes.json': entries,
  })
  expect(run().failed).toEqual([])

  // The strict parsers throw on what the operator window could not save, so passing the stored
  // records through them is itself a check.
  const songs = repo.listSongs().map(parseSongInput)
  const items = parseServiceItemsInput(repo.listServiceItems())
  // A song title that is no string becomes Untitled, whereas a running order item turns 17 into
  // text and a missing title into an empty one.
  expect(songs.map(({ title }) => title)).toEqual(['Untitled', 'Untitled'])
  expect(items.map(({ title }) => title)).toEqual(['17', ''])
  for (const [first] of [songs, items])
    expect(idsOf(first?.slides ?? [])).toEqual([UUID, 'a:p:1', UUID, UUID])
  expect(idsOf(parseThemesInput(repo.listThemes()))).toEqual([UUID, UUID])
})

test('a slide with members of the wrong type never reaches a page as it is', () => {
  const slides = [{ id: 'a', label: {}, lines: ['La', null], secondaryLines: 'x', notes: 4 }]
  const { repo, run } = legacyFolder({ 'songs.json': [{ slides }], 'service.json': [{ slides }] })
  run()
  const sound = [{ id: 'a', label: '', lines: ['La', ''] }]
  expect([repo.listSongs()[0]?.slides, repo.listServiceItems()[0]?.slides]).toEqual([sound, sound])
})

// The rows fail at different stages: reading the JSON, the shape of the content, and the checks
// while storing. The theme's 300,000 characters exceed the limit of 262,144.
test.each([
  ['service.json', '[{"id":"a","title":"cut o', /JSON/],
  ['service.json', '\0\0\0\0', /JSON/],
  ['service.json', { items: [] }, /^unexpected content, left in place$/],
  ['settings.json', 'null', /^unexpected content/],
  ['bibles.json', {}, /^unexpected content/],
  ['bible-x.json', { books: 'none' }, /^unexpected content/],
  ['bible-x.json', { books: [...bible('x').books, null] }, /^Invalid bible book/],
  ['bible-x.json', { books: [{ name: 5 }] }, /^Invalid bible book/],
  ['service.json', Array.from({ length: 501 }, () => ({})), /^Invalid service items$/],
  ['themes.json', [{ background: 'x'.repeat(300_000) }], /^Theme too large$/],
])('a bad %s stays in place and stops no other file (%#)', (file, content, error) => {
  const { repo, run, left } = legacyFolder({
    'songs.json': [song('a')],
    [file]: content,
    'bible-z.json': bible('z'),
  })
  expect(run()).toMatchObject({
    imported: ['songs.json', 'bible-z.json'],
    failed: [{ file, error: expect.stringMatching(error) as string }],
  })
  expect(left()).toContain(file)
  // Only the two sound files left records, so nothing of the bad one was kept.
  expect(
    idsOf([...repo.listSongs(), ...repo.listServiceItems(), ...repo.listThemes(), ...repo.listBibles()]),
  ).toEqual(['a', 'z'])
  // The imported files were moved aside, so the second run meets only the bad one and fails on it
  // again.
  expect(run().failed).toHaveLength(1)
})

test('a song that could never be saved again is not imported', () => {
  // The slides are checked before any song is written, and one song over the limit refuses the
  // whole file.
  const { repo, run } = legacyFolder({
    'songs.json': [song('long', { slides: Array.from({ length: 2001 }, () => slide()) })],
  })
  expect(run().failed).toEqual([{ file: 'songs.json', error: 'Invalid playlist slides' }])
  expect(repo.listSongs()).toEqual([])
})

test('a failure of the database rolls back every file and moves none', () => {
  const { db, repo, run, left } = legacyFolder({ 'songs.json': [song('a')], 'bible-z.json': bible('z') })
  // The songs are stored first and the Bible then hits the missing table. That error is thrown on
  // instead of being listed, so the outer transaction also takes back the songs and their import
  // mark.
  db.exec('DROP TABLE bible_verses')
  expect(run).toThrow('no such table')
  expect([repo.isEmpty(), repo.getKv('legacyImported:songs.json')]).toEqual([true, null])
  expect(left()).toEqual(['bible-z.json', 'songs.json'])
})
