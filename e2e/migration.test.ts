/*
 * Takes over libraries of other programs from a made-up home directory and checks the counts on
 * the card, the stored data and the screen. Each test writes its library before the launch,
 * because the offer depends on what is found in the home directory. The small helpers find the
 * offer and the card, start a run and read its result; they work in the offer and in the settings
 * alike. Some tests launch again on the same home to see what is remembered, while others disturb
 * a run by going live, by locks, by damage or by quitting.
 */
import { readFileSync, truncateSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { expect } from 'vitest'
import { openSong } from '#song-formats/files.fixture.ts'
import {
  bibleTables,
  openLpDirIn,
  openSongBible,
  writeDatabase,
  writeFiles,
  writeOpenLpLibrary,
} from '../src/main/migration/libraries.fixture.ts'
import { temporaryDirectory } from '../src/main/support/temporary-directory.fixture.ts'
import { lookUp, openBibles } from './bible.ts'
import { openSettings } from './controls.ts'
import { test } from './fixture.ts'
import { cue, prepareSong, VERSES } from './hall.ts'
import { expectOnAir } from './on-air.ts'
import { intend, loaded, tamper } from './operator.ts'
import type { Program } from './program.ts'

/**
 * The dialog that comes up by itself when something is found, as distinct from the same cards in
 * the settings.
 */
const offer = ({ operator }: Program) => operator.getByRole('dialog', { name: 'Import from other programs' })

/**
 * Looked up in the whole page, so the same helper finds the card in the offer or in the settings,
 * whichever is open.
 */
const card = ({ operator }: Program, app = 'OpenLP') =>
  operator.getByRole('group', { name: app, exact: true })

const startImport = (program: Program, app?: string) =>
  card(program, app).getByRole('button', { name: 'Import', exact: true }).click()

/**
 * Waits up to a minute for the status, which a long run shows late.
 */
const outcome = async (program: Program, app?: string) =>
  card(program, app).getByRole('status').innerText({ timeout: 60_000 })

/**
 * The page must be loaded before the song is prepared for the current outputs; then the first
 * slide is cued and sent live.
 */
async function goLive(program: Program): Promise<void> {
  await loaded(program)
  await prepareSong(program, (await program.operator.evaluate(() => window.api.outputsGet())).outputs)
  await intend(program, cue(0), { type: 'goLive' })
}

test('an OpenLP library is offered once, is ready at once and stays untouched', async ({ launch }) => {
  const home = temporaryDirectory()
  const originals = Object.values(writeOpenLpLibrary(home).databases)
  // The bytes are kept for a comparison after import and use, which shows that the other program's
  // databases were only read.
  const before = originals.map((file) => readFileSync(file))
  const program = await launch({ home })
  await startImport(program)
  expect(await outcome(program)).toBe('Imported 1 song, 1 Bible and 1 media file.')
  await offer(program).getByRole('button', { name: 'Done' }).click()

  await program.operator.getByText('Grace Abounding').dblclick()
  // Each pass checks a slide and moves on, so after two passes the third slide is on air.
  for (const words of ['Amazing grace', 'That saved a wretch']) {
    await expectOnAir(program, words)
    await intend(program, { type: 'next' })
  }
  await expectOnAir(program, 'Praise Him')
  await openBibles(program)
  await lookUp(program, 'John 3:16', 'John 3:16')
  expect(originals.map((file) => readFileSync(file))).toEqual(before)
  await program.quit()

  // A second program appears in the same home. It alone may be offered now, as the first has had
  // its turn.
  writeFiles(join(home, 'Documents'), { 'SongBeamer/Songs/a.sng': '#Title=A' })
  const again = await launch({ home })
  await card(again, 'SongBeamer').waitFor()
  // The count is taken only after the other card is there; earlier, a zero would prove nothing.
  expect(await card(again).count()).toBe(0)
  await offer(again).getByRole('button', { name: 'Not now' }).click()
  await offer(again).waitFor({ state: 'detached' })
  // Declining the offer is enough for a library to count as seen, so both are.
  const found = await again.operator.evaluate(() => window.api.migrationScan())
  expect(found.map(({ seen }) => seen)).toEqual([true, true])
  // A library that has been seen is no longer offered, but can still be imported from the
  // settings.
  await openSettings(again.operator, 'Import')
  // Switches the media file off. The second run then finds two known items, the song and the
  // Bible, instead of three.
  await card(again).getByRole('switch', { name: '1 media file (1 MB)' }).click()
  await startImport(again)
  expect(await outcome(again)).toMatch(
    /^Imported 0 songs, 0 Bibles and 0 media files.\s+2 items were already/,
  )
})

test('all songs and nameless Bibles of an OpenSong folder arrive', async ({ launch }) => {
  const home = temporaryDirectory()
  // The names run from "0. Hymn" to "449. Hymn": they contain a dot but have no extension, and
  // must still be taken for songs.
  const songs = Array.from(
    { length: 450 },
    (_, n) => [`Songs/${n}. Hymn`, openSong(`Hymn ${n}`, ' La')] as const,
  )
  // The note lies among the songs without being one, and is the one file that cannot be read.
  // Neither Bible is given a name in its content here, so the file name has to serve.
  writeFiles(join(home, 'Documents', 'OpenSong'), {
    ...Object.fromEntries(songs),
    'Songs/note': 'Ask about the new hymn book',
    'Scripture/KJV.xmm': openSongBible('In the beginning'),
    'Scripture/St. Paul': openSongBible('At the start'),
  })
  const program = await launch({ home })
  await startImport(program, 'OpenSong')
  expect(await outcome(program, 'OpenSong')).toMatch(
    /^Imported 450 songs, 2 Bibles and 0 media files.\s+1 file could not be read.$/,
  )
  const bibles = await program.operator.evaluate(() => window.api.getBibleList())
  // The extension is cut from KJV.xmm, while the dot in "St. Paul" is part of the name and stays.
  expect(bibles.map(({ name }) => name).toSorted()).toEqual(['KJV', 'St. Paul'])
})

test('nothing is offered or imported while live, and a card keeps its result through a show', async ({
  launch,
}) => {
  const home = temporaryDirectory()
  writeOpenLpLibrary(home)
  const program = await launch({ home })
  // Live before anything is imported, so the card has to be reached through the settings.
  await goLive(program)
  await openSettings(program.operator, 'Import')
  await startImport(program)
  await card(program).getByRole('alert').getByText('Not available while live').waitFor()
  // Closes the settings. The card goes with them, so no offer is waiting behind them during the
  // show.
  await program.operator.getByRole('button', { name: 'Done' }).click()
  await card(program).waitFor({ state: 'detached' })

  await intend(program, { type: 'offAir' })
  // The settings are closed, so this click waits for the card of the offer, which appears once the
  // program is off air.
  await startImport(program)
  // Going live takes the offer away, whether or not its run has finished.
  await intend(program, { type: 'goLive' })
  await offer(program).waitFor({ state: 'detached' })
  // The offer returns off air, and its card must still tell the result of the run started before
  // the show.
  await intend(program, { type: 'offAir' })
  expect(await outcome(program)).toContain('Imported 1 song')
})

test('a locked and a damaged database hold nothing up and count as failed', async ({ launch }) => {
  const home = temporaryDirectory()
  const { dir, databases } = writeOpenLpLibrary(home)
  const damaged = writeDatabase(join(dir, 'bibles', 'damaged.sqlite'), bibleTables({ name: 'Damaged' }))
  // The first 100 bytes are the header of an SQLite file. They stay, so the file still looks like
  // a database, but nothing after them can be read.
  writeFileSync(damaged, readFileSync(damaged).fill(0xff, 100))
  // Declared with using, so the connection closes at the end of the test and its lock goes with
  // it.
  using otherProgram = new DatabaseSync(databases.songs)
  // Holds the songs database as another program in the middle of writing would.
  otherProgram.exec('BEGIN EXCLUSIVE')

  const program = await launch({ home })
  await goLive(program)
  // Not awaited on purpose: the next slide has to reach the screen while the scan may be stuck at
  // the lock.
  const scan = program.operator.evaluate(() => window.api.migrationScan())
  await intend(program, { type: 'next' })
  await expectOnAir(program, VERSES[1])
  await scan
  await intend(program, { type: 'offAir' })
  await startImport(program)
  // The two failures are the locked and the damaged database; the intact Bible and the media file
  // still come in.
  expect(await outcome(program)).toMatch(/^Imported 0 songs, 1 Bible and 1 media file.\s+2 files could not/)
})

test('the songs of a run that failed later are shown, and the card can run again', async ({ launch }) => {
  const home = temporaryDirectory()
  writeOpenLpLibrary(home)
  const program = await launch({ home })
  program.allowError('Disk full')
  await offer(program).waitFor()
  // From here on every insert into the table of Bibles fails, at a point of the run where the
  // songs are already stored.
  tamper(program, "CREATE TRIGGER full BEFORE INSERT ON bibles BEGIN SELECT RAISE(FAIL, 'Disk full'); END")
  await startImport(program)
  await card(program).getByText('Import failed: Disk full').waitFor()
  // The song is shown although its run ended in an error.
  await program.operator.getByText('Grace Abounding').waitFor()
  // With the obstacle gone, the same card is started again without a new launch, and now brings
  // the Bible.
  tamper(program, 'DROP TRIGGER full')
  await startImport(program)
  expect(await outcome(program)).toContain('1 Bible')
})

test('a run that is cut short by quitting is offered again and makes no duplicates', async ({ launch }) => {
  const home = temporaryDirectory()
  const { databases } = writeOpenLpLibrary(home)
  const film = join(openLpDirIn(home), 'film.mp4')
  writeFileSync(film, '')
  // It takes no room, but seconds to read.
  truncateSync(film, 2 ** 32)
  // Enters the film in the library, so that the run has to read it.
  writeDatabase(databases.songs, { media_files: [{ file_name: film }] })

  const program = await launch({ home })
  await startImport(program)
  // Once the first file is in the list, the run is under way and the long film keeps it busy, so
  // quitting falls in the middle.
  await program.waitFor(
    'the first picture',
    async () => (await program.operator.evaluate(() => window.api.mediaList()))[0],
  )
  program.allowError('Migration failed')
  // Cutting the run short must still be an orderly exit, with code 0.
  expect(await program.quit()).toBe(0)

  // Ten bytes are enough for the second run, which would otherwise read the 4 GiB to the end.
  truncateSync(film, 10)
  const again = await launch({ home })
  await startImport(again)
  expect(await outcome(again)).toMatch(
    /^Imported 0 songs, 0 Bibles and 2 media files.\s+2 items were already/,
  )
  // The picture from the first run is counted as imported again, but has no second entry: the list
  // holds the picture and the film, not three files.
  expect(await again.operator.evaluate(() => window.api.mediaList())).toHaveLength(2)
})
