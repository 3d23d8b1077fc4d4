/*
 * Brings songs in through the library's file dialog and checks what is imported, what the report
 * names and what reaches the screen. Picked files are written under the user data directory, the
 * dialog is answered in advance, and the returned report is awaited when a test needs it. The last
 * test goes the other way: it puts songs on air and reads the exported usage file back from disk.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect } from 'vitest'
import { localDay } from '#core/day.ts'
import { translator } from '#i18n/index.ts'
import { numberedSongs, ONE_OF_EACH_FORMAT, zipOf } from '#song-formats/files.fixture.ts'
import { item, song } from '../src/main/db/library.fixture.ts'
import { writeFiles } from '../src/main/migration/libraries.fixture.ts'
import { button, openSettings } from './controls.ts'
import { test } from './fixture.ts'
import { cue, prepareItem, VERSES } from './hall.ts'
import { expectOnAir } from './on-air.ts'
import { intend, loaded, seed } from './operator.ts'
import type { Program } from './program.ts'

/** Picks the files in the song library and answers the report's dialog. */
async function importFiles(program: Program, files: Record<string, Uint8Array>, t = translator('en')) {
  const { operator, userDataDir } = program
  writeFiles(join(userDataDir, 'picked'), files)
  // The answer has to be in place before the click below opens the file dialog.
  program.answerDialog(...Object.keys(files).map((name) => join(userDataDir, 'picked', name)))
  await button(operator, t('library.import')).click()
  // A locator waits for nothing by itself, so the caller can go on working the show while the
  // import runs.
  return operator.getByRole('dialog', { name: t('library.importIssuesTitle') })
}

test('an archive of every format is imported in Portuguese, and the section keys find its words', async ({
  launch,
}) => {
  const t = translator('pt-BR')
  const first = await launch()
  await seed(first, { settings: { locale: 'pt-BR' } })
  const archive = await zipOf({ ...ONE_OF_EACH_FORMAT, 'hinário.pdf': '%PDF', 'cut.xml': '<song><title>a' })
  const report = await importFiles(first, { 'all.zip': archive }, t)
  await report.getByText(t('library.importIssuesIntro', { count: 10 })).waitFor()
  // The report gives two paragraphs for each problem: the path inside the archive, then the
  // reason.
  expect(await report.locator('li p').allTextContents()).toEqual([
    'all.zip/hinário.pdf',
    t('library.importProblems.office'),
    'all.zip/cut.xml',
    t('library.importProblems.parse_failed'),
  ])
  await first.quit()

  // After the restart the song comes from the stored library. Key 2 must find its second verse and
  // C its chorus, which works only if the import kept the sections apart.
  const program = await launch()
  await loaded(program)
  await program.operator.getByText('opensong', { exact: true }).dblclick()
  await expectOnAir(program, 'One')
  await program.operator.keyboard.press('2')
  await expectOnAir(program, 'Two')
  await program.operator.keyboard.press('c')
  await expectOnAir(program, 'Praise')
})

test('a bomb, a locked archive and one of too many songs are all named, and the show goes on', async ({
  program,
}) => {
  const slides = VERSES.map((line, index) => ({ id: `v${index}`, label: '', lines: [line] }))
  await prepareItem(program, item('song', { slides }))
  await intend(program, cue(0), { type: 'goLive' })
  const copies = (count: number, extension: string, content: Uint8Array) =>
    Object.fromEntries(Array.from({ length: count }, (_, index) => [`${index}.${extension}`, content]))
  // Ten entries of 2,000,000 zero bytes make 20 MB. The archive below holds this one 500 times, so
  // unpacking it fully would yield 10 GB.
  const inner = await zipOf(copies(10, 'pdf', new Uint8Array(2_000_000)))

  const report = await importFiles(program, {
    'bomb.zip': await zipOf(copies(500, 'zip', inner)),
    'locked.zip': await zipOf(numberedSongs(1), 'secret'),
    'many.zip': await zipOf(numberedSongs(600)),
  })
  // Sent before the report is awaited, so the show must answer even if the import is still busy.
  await intend(program, { type: 'next' })
  await expectOnAir(program, VERSES[1])
  // The last archive holds 600 songs and 500 are imported, so the rest is cut off at that limit.
  await report.getByText('500 songs were imported').waitFor({ timeout: 60_000 })
  // Three problems of two paragraphs each make the last six. Earlier entries are not examined.
  expect((await report.locator('li p').allTextContents()).slice(-6)).toEqual([
    'bomb.zip',
    'the file is too large',
    'locked.zip',
    'the zip is damaged or password protected',
    'many.zip',
    'too many songs in one go: the rest was left out',
  ])
})

test('the usage report holds each song that was seen, once and as it was then', async ({ program }) => {
  const { operator, userDataDir } = program
  const songs = [song('a', { title: '=A' }), song('b'), song('c')]
  await seed(program, { songs, items: songs.map(({ id }) => item(id, { songId: id })) })
  // Selects the item's first slide in the preview and then takes it to the program, in that order.
  const take = (itemId: string) =>
    intend(program, { type: 'selectPreview', itemId, slideIndex: 0 }, { type: 'take' })
  // A is taken before going live and is first seen once the show is on air. B follows, A returns
  // without a second row, and C is taken under black, so the report holds A and B.
  await take('a')
  await intend(program, { type: 'goLive' })
  await take('b')
  await take('a')
  await intend(program, { type: 'black', on: true })
  await take('c')
  // The rename and the deletion come after the songs were shown, so the report must keep the old
  // title of A and still list B.
  await operator.evaluate((renamed) => window.api.upsertSong(renamed), song('a', { title: 'New' }))
  await operator.evaluate(() => window.api.deleteSong('b'))

  await openSettings(operator, 'CCLI')
  program.answerDialog(join(userDataDir, 'report.csv'))
  await operator.getByRole('button', { name: 'Export CSV' }).click()
  await operator.getByText('Saved report.csv').waitFor()
  // The first line is the header, and the last empty string follows the final line break. The
  // apostrophe before =A keeps a spreadsheet from reading the title as a formula.
  expect(readFileSync(join(userDataDir, 'report.csv'), 'utf8').split('\r\n').slice(1)).toEqual([
    `"${localDay()}","'=A","","",""`,
    `"${localDay()}","b","","",""`,
    '',
  ])
})
