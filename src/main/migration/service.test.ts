/*
 * Runs MigrationService on real files in a temporary home folder, with the repository and media
 * store that openLibraries supplies. A test writes library folders, lets a scan find them and then
 * runs an import, because a run accepts just the ids of the latest scan. The mutable state object
 * answers the questions about being live, quitting and already seen, so a test can change the
 * answer while a run is under way. Replacing registerMedia gives a test a hook in the middle of a
 * run.
 */
import { symlinkSync, truncateSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { afterEach, expect, test, vi } from 'vitest'
import { emptyResult, MIGRATION_PARTS } from '#core/library/migration.ts'
import { ENGLISH_LABELS } from '#core/songs/section-labels.ts'
import { openSong } from '#song-formats/files.fixture.ts'
import { openLibraries } from '../media/libraries.fixture.ts'
import { runSongImport } from '../songs/import.ts'
import { temporaryDirectory } from '../support/temporary-directory.fixture.ts'
import { foldersIn, writeFiles, writeOpenLpLibrary } from './libraries.fixture.ts'
import { MIGRATION_LIMITS } from './limits.ts'
import { candidateLocations } from './locations.ts'
import { openLpReader } from './openlp/off-thread.ts'
import { MigrationService } from './service.ts'

afterEach(() => vi.restoreAllMocks())

/** No worker starts here, so the databases are read the way they are when one fails. */
function start() {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const home = temporaryDirectory()
  const { repo, media } = openLibraries()
  const state = { live: false, quitting: false, seen: [] as string[] }
  const registerMedia = vi.fn((path: string) => media.register(path))
  const readOpenLp = openLpReader(() => {
    throw new Error('No worker')
  })
  const service = new MigrationService({
    env: { ...foldersIn(home), readOpenLp },
    listSongs: () => repo.listSongs(),
    importSongs: (songs) => repo.importSongs(songs),
    listBibles: () => repo.listBibles(),
    saveBible: (bible) => repo.saveBible(bible),
    registerMedia,
    parseSongFiles: (paths) => runSongImport({ paths, locale: 'en' }),
    labels: () => ENGLISH_LABELS,
    isLive: () => state.live,
    quitting: () => state.quitting,
    getSeen: () => state.seen,
    // The service hands over a new list, so tests must read state.seen afresh and not keep the old
    // array.
    setSeen: (keys) => (state.seen = keys),
  })
  // Scans first, because that fills the map in which run looks up the id. If nothing is found the
  // id is undefined and the run answers unknown-source.
  async function runFirst(parts: readonly string[] = MIGRATION_PARTS) {
    const [source] = await service.scan()
    return service.run({ sourceId: source?.id, parts })
  }
  return {
    home,
    openSongDir: join(home, 'Documents', 'OpenSong'),
    repo,
    state,
    service,
    registerMedia,
    runFirst,
  }
}

test('Windows keeps the library under the application data', () => {
  const [first, second] = candidateLocations({
    platform: 'win32',
    home: 'H:',
    appData: 'A:',
    documents: 'D:',
  })
  // The order of the candidates matters too: it decides the number at the end of the ids that a
  // scan gives out.
  expect([first?.dir, second?.dir]).toEqual([String.raw`A:\openlp\data`, String.raw`D:\OpenSong`])
})

test('a scan counts what can be imported, and passes over folders without any', async () => {
  const { home, openSongDir, service } = start()
  writeOpenLpLibrary(home)
  writeFiles(join(home, 'Documents'), { 'ProPresenter6/notes.txt': 'x', 'SongBeamer/Songs/a.SNG': 'x' })
  // Of these five, "deep" and "a" count. "too deep" lies one folder below the deepest that is
  // walked, ".hidden" is skipped for its dot, and "cover.jpg" has the name of a media file.
  const songs = ['1/2/3/4/5/6/deep', '1/2/3/4/5/6/7/too deep', '.hidden', 'cover.jpg', 'a']
  const names = [
    ...songs.map((name) => `Songs/${name}`),
    'Scripture/a',
    'Scripture/a.zip',
    'Backgrounds/a.jpg',
  ]
  writeFiles(openSongDir, Object.fromEntries(names.map((name) => [name, 'xyz'])))
  // A link is reported neither as a folder nor as a file, so the walk passes it by. Following it
  // would count the same songs again.
  symlinkSync(openSongDir, join(openSongDir, 'Songs', 'loop'), 'junction')
  // Numbers are given after empty folders are dropped, so the ProPresenter folder with its lone
  // text file leaves no gap before songbeamer:2.
  expect(await service.scan()).toMatchObject([
    { id: 'openlp:0', counts: { songs: 2, bibles: 1, media: 1 }, seen: false },
    { id: 'opensong:1', counts: { songs: 2, bibles: 1, media: 1 }, mediaBytes: 3, path: openSongDir },
    { id: 'songbeamer:2', counts: { songs: 1, bibles: 0, media: 0 } },
  ])
})

test('a second run skips what the first one stored', async () => {
  const { home, runFirst, service } = start()
  writeOpenLpLibrary(home)
  expect(await runFirst()).toEqual({ ...emptyResult(), songs: 1, bibles: 1, media: 1 })
  expect(await service.scan()).toMatchObject([{ seen: true }])
  // The unknown part "x" is filtered out, and media stays at 0 because it was not asked for.
  expect(await runFirst(['bibles', 'songs', 'x'])).toEqual({
    ...emptyResult(),
    songsSkipped: 1,
    biblesSkipped: 1,
  })
})

test.each([
  [MIGRATION_PARTS, { bibles: 1, media: 1, failed: 2 }],
  [['bibles'], { bibles: 1, failed: 2 }],
  [[], {}],
])('damaged databases count as failed in a run for %j', async (parts, counts) => {
  const { home, runFirst } = start()
  const { databases } = writeOpenLpLibrary(home)
  // The files still exist, so the scan passes them to the reader, but their text is no SQLite
  // database. What remains readable keeps the library on offer.
  for (const file of [databases.songs, databases.webBible]) writeFileSync(file, 'no database'.repeat(99))
  expect(await runFirst(parts)).toEqual({ ...emptyResult(), ...counts })
})

test('no song is lost to the limit of one import, and repeats and other files are counted', async () => {
  const { openSongDir, runFirst } = start()
  // The row number is part of the title, so no two rows of the three tables repeat each other: "A
  // 0", "A 1" and so on.
  const table = (name: string, rows: number) =>
    ['Title,Lyrics', ...Array.from({ length: rows }, (_, row) => `${name} ${row},la`)].join('\n')
  writeFiles(openSongDir, {
    'Songs/a.csv': table('A', 1500),
    'Songs/b.csv': table('B', 1500),
    'Songs/c.csv': table('C', 2001),
    'Songs/d': openSong('Grâce!', ' One, two'),
    'Songs/e': openSong('grace', ' one two\n three'),
    'Songs/notes.rtf': 'x',
    'Scripture/latin': Uint8Array.of(0xe9),
    'Scripture/huge': '',
  })
  // Extends the empty file to one byte over the limit without writing that much content from
  // memory.
  truncateSync(join(openSongDir, 'Scripture', 'huge'), MIGRATION_LIMITS.maxBibleFileBytes + 1)
  // The single skip comes from "Grâce!" and "grace", whose titles differ in case, accent and
  // punctuation alone. The lone byte 0xe9 is not valid UTF-8 but is "é" in Latin-1.
  expect(await runFirst()).toMatchObject({
    songs: 5001,
    songsSkipped: 1,
    failed: 3,
    bibleFiles: [{ name: 'latin', content: 'é' }],
  })
})

test('a run is refused for an unknown library, while live and beside another', async () => {
  const { home, state, service, runFirst } = start()
  writeOpenLpLibrary(home)
  state.live = true
  // Nothing has been scanned yet, so the id is unknown, and that is checked before the live state.
  expect(await service.run({ sourceId: 'openlp:0' })).toEqual(emptyResult('unknown-source'))
  expect(await runFirst()).toEqual(emptyResult('live'))
  expect(state.seen).toEqual([])
  state.live = false
  const request = { sourceId: 'openlp:0', parts: ['songs'] }
  // The first call sets its running flag before it first waits, so the second already finds it
  // set.
  expect(await Promise.all([service.run(request), service.run(request)])).toMatchObject([
    { songs: 1 },
    { reason: 'busy' },
  ])
})

test('a run marks its own library, even when a scan has renumbered them', async () => {
  const { home, openSongDir, state, service, registerMedia, runFirst } = start()
  writeFiles(openSongDir, { 'Backgrounds/a.jpg': 'x' })
  // The run starts with OpenSong as opensong:0. The scan in its middle finds OpenLP as openlp:0
  // and moves OpenSong to opensong:1.
  registerMedia.mockImplementation(async () => {
    writeOpenLpLibrary(home)
    await service.scan()
    throw new Error('Disk full')
  })
  expect(await runFirst()).toMatchObject({ media: 0, failed: 1 })
  // After the renumbering this id names nothing, so the one key in the list must come from the
  // run, which marks its library despite the failed file.
  service.dismiss(['opensong:0'])
  expect(state.seen).toEqual([`opensong|${openSongDir}`])
})

test('a run stops before its next file when the program quits, and marks nothing', async () => {
  const { openSongDir, state, registerMedia, runFirst } = start()
  writeFiles(openSongDir, { 'Backgrounds/a.jpg': 'a', 'Backgrounds/b.jpg': 'b' })
  registerMedia.mockImplementation(() => {
    state.quitting = true
    return Promise.reject(new Error('Closed'))
  })
  // The rejection leaves run before it marks the library, so it is offered again. Either picture
  // may come first, hence the check on the number of calls alone.
  await expect(runFirst()).rejects.toThrow('quitting')
  expect(registerMedia).toHaveBeenCalledOnce()
  expect(state.seen).toEqual([])
})
