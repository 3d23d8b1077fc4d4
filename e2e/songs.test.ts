/*
 * Works the song library and its editor as an operator would, by keys, clicks and menus, and then
 * compares three views of the result: the operator window, the outputs and what is stored. Most
 * tests seed a small library first, while others import or write their song. Songs and
 * running-order items are read back separately, because an item carries slides of its own. Failed
 * saves are produced by a trigger placed in the database, so the refusal comes from SQLite.
 */
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect } from 'vitest'
import { defaultLook, DEFAULT_STAGE_LOOK } from '#core/outputs/look.ts'
import { output } from '#core/outputs/outputs.fixture.ts'
import type { Song } from '#core/songs/song.ts'
import { openLyrics } from '../song-formats/files.fixture.ts'
import {
  button,
  choose,
  confirmDelete,
  dialog,
  field,
  hasFocus,
  librarySection,
  list,
  noDialog,
  openSettings,
  radio,
  rowAction,
  select,
  undoAfter,
} from './controls.ts'
import { test } from './fixture.ts'
import { saveOutputs } from './hall.ts'
import { loaded, onScreen, seed, showState, tamper } from './operator.ts'
import type { Program } from './program.ts'
import { storedItems } from './service.ts'

/**
 * The id is the title with hyphens for spaces, so "Hymn 2" becomes "Hymn-2" and titles must differ
 * within a test. Slide ids start again at s0 in each song.
 */
const song = (title: string, ...slides: string[][]): Song => ({
  id: title.replaceAll(' ', '-'),
  title,
  slides: slides.map((lines, index) => ({ id: `s${index}`, label: `Verse ${index + 1}`, lines })),
})

const library = ({ operator }: Program) => librarySection(operator, 'Songs')
/**
 * The space after the title keeps "Hymn 1" from matching "Hymn 10". The title goes into the
 * pattern unescaped, so it should hold no special characters.
 */
const row = (program: Program, title: string) => button(library(program), new RegExp(`^${title} `))
const search = (program: Program, query: string) => library(program).getByRole('searchbox').fill(query)
/**
 * Gives undefined when no stored song has the title.
 */
const storedSong = async ({ operator }: Program, title: string) =>
  (await operator.evaluate(() => window.api.getSongs())).find((stored) => stored.title === title)

test('arrangement, translation and notes survive a verse that is cut and pasted, and a restart', async ({
  launch,
  userDataDir,
}) => {
  const program = await launch()
  const { operator } = program
  const verse = (name: string, english: string, italian: string) =>
    `<verse name="${name}" lang="en"><lines>${english}</lines></verse><verse name="${name}" lang="it"><lines>${italian}</lines></verse>`
  const file = join(userDataDir, 'both.xml')
  writeFileSync(
    file,
    openLyrics('Both', verse('v1', 'One', 'Uno') + verse('c1', 'Sing', 'Canta') + verse('v2', 'Two', 'Due')),
  )
  program.answerDialog(file)
  await button(library(program), 'Import').click()
  await button(library(program), 'Add · Both').click()

  await button(operator, 'Arrangement').click()
  const arrangement = dialog(operator, 'Arrangement · Both')
  // The item starts as verse 1, chorus, verse 2. Adding chorus and verse 2 makes five entries,
  // moving the last one up gives verse 1, chorus, verse 2, verse 2, chorus, and removing the third
  // leaves verse 1, chorus, verse 2, chorus.
  await button(arrangement, 'Chorus').click()
  await button(arrangement, 'Verse 2').click()
  await button(arrangement, 'Move up').last().click()
  await button(arrangement, 'Remove').nth(2).click()
  await button(arrangement, 'Apply').click()

  await rowAction(library(program), 'Both', 'Edit')
  const editor = dialog(operator, 'Edit song')
  const lyrics = field(editor, 'Lyrics')
  await hasFocus(lyrics)
  await radio(editor, 'Slide by slide').click()
  // The note is entered on verse 1, which is then cut and pasted as text, so it has to find its
  // verse again.
  await field(editor, 'Stage notes').fill('Piano only')
  await radio(editor, 'Whole text').click()
  await lyrics.focus()
  const keys = async (...presses: string[]) => {
    for (const key of presses) await operator.keyboard.press(key)
  }
  // Three lines from the top take in the whole first verse. After the cut, one line down and End
  // reach the end of the chorus words, where " loud" is added.
  await keys(
    'Control+Home',
    'Shift+ArrowDown',
    'Shift+ArrowDown',
    'Shift+ArrowDown',
    'Control+X',
    'ArrowDown',
    'End',
  )
  await operator.keyboard.type(' loud')
  // The two line breaks set the pasted verse apart from verse 2, making it the last section.
  await keys('Control+End', 'Enter', 'Enter', 'Control+V', 'Control+S')
  await noDialog(operator)
  await program.quit()

  const restarted = await launch()
  // The expected objects leave out ids and labels, which toMatchObject then ignores.
  const one = { lines: ['One'], secondaryLines: ['Uno'], notes: 'Piano only' }
  const chorus = { lines: ['Sing loud'], secondaryLines: ['Canta'] }
  const two = { lines: ['Two'], secondaryLines: ['Due'] }
  expect(await storedSong(restarted, 'Both')).toMatchObject({ slides: [chorus, two, one] })
  // The song has the new order, while the item keeps its own arrangement and takes over the edited
  // words in both places where the chorus stands.
  expect((await storedItems(restarted.operator)).at(-1)).toMatchObject({ slides: [one, chorus, two, chorus] })
})

test('only the stage shows the transposed chords, and the footer is on the last page', async ({
  program,
}) => {
  const { operator } = program
  const long = Array.from({ length: 30 }, (_, line) => `Line ${line + 1}`)
  const chorded = {
    ...song('Chorded', ['Amazing grace'], long),
    chordPro: '[G]Amazing [C]grace',
    ccliNumber: '22025',
  }
  await seed(program, { songs: [chorded], items: [] })
  // Chords are switched on in the stage part of the look. The hall output is made without this
  // look.
  const look = { ...defaultLook(), stage: { ...DEFAULT_STAGE_LOOK, showChords: true } }
  await saveOutputs(program, [output('hall'), output('band', { kind: 'stage', target: 'window', look })])

  await row(program, 'Chorded').dblclick()
  await expect.poll(() => onScreen(program, 'band')).toMatch(/G Amazing C grace/)
  // A double click presses the button twice, which gives two semitones: G becomes A and C becomes
  // D.
  await button(operator, 'Up a semitone').dblclick()
  await operator.getByText('+2 semitones').waitFor()
  await expect.poll(() => onScreen(program, 'band')).toMatch(/A Amazing D grace/)
  await expect.poll(() => onScreen(program, 'hall')).toBe('Amazing grace')

  await openSettings(operator, 'CCLI')
  await field(operator, /CCLI/).fill('123 456')
  await operator.keyboard.press('Escape')
  await noDialog(operator)
  await operator.getByRole('heading', { name: 'Chorded' }).click()
  await operator.keyboard.press('End')
  // The 30 lines do not fit one page, and End goes to the last. The licence number was typed with
  // a space and is shown without it.
  await expect
    .poll(() => onScreen(program, 'hall'))
    .toMatch(/Line 30 CCLI Song # 22025 · CCLI License # 123456$/)
  await operator.keyboard.press('2')
  // The pattern must end on a line number, so a footer on this first page of the long verse would
  // fail it.
  await expect.poll(() => onScreen(program, 'hall')).toMatch(/^Line 1 (Line \d+ )+Line \d+$/)
})

test('a new song is written slide by slide, and what was typed outlives Escape and a failed save', async ({
  program,
}) => {
  const { operator } = program
  await loaded(program)
  await operator.keyboard.press('Control+N')
  const editor = dialog(operator, 'New song')
  const title = field(editor, 'Title')
  await hasFocus(title)
  await field(editor, 'Author').fill('Nobody')
  await field(editor, 'Lyrics').fill('First\n\nSecond\n\n[Chorus]\nThird')
  await operator.keyboard.press('Control+S')
  await editor.getByText('Give the song a title to save it.').waitFor()
  // Typed without clicking anywhere: the refused save must have put the focus in the title field.
  // The line break at the end presses Enter there.
  await operator.keyboard.type('New hymn\n')

  await radio(editor, 'Slide by slide').click()
  await hasFocus(radio(editor, 'Slide by slide'))
  expect(await field(editor, 'Lyrics').inputValue()).toBe('Third')
  await button(editor, /^3 Chorus/).focus()
  // From Verse 1, Verse 2, Chorus, the first key moves the chorus to second place. ArrowDown then
  // goes to Verse 2 in third place, and two moves up make it Verse 2, Verse 1, Chorus. The focus
  // has to travel with the moved slide.
  for (const key of ['Alt+ArrowUp', 'ArrowDown', 'Alt+ArrowUp', 'Alt+ArrowUp'])
    await operator.keyboard.press(key)
  await hasFocus(button(editor, /^1 Verse 2/))
  await button(editor, 'Add slide').click()
  // The added slide takes the next free verse number, although the verses are out of order. It is
  // removed again at once.
  expect(await select(editor, 'Slide label').inputValue()).toBe('Verse 3')
  await button(editor, 'Remove slide').click()
  await radio(editor, 'Chords').click()
  // Taken after the slides were reordered, so the chord text begins with "Second".
  await button(editor, 'Start from the lyrics').click()
  await operator.keyboard.press('Escape')
  await button(operator, 'Keep editing').click()

  program.allowError(/refused by the test/)
  // The trigger aborts inserts into the songs table, so the save fails while the editor still
  // holds the text. Once it is dropped, the same text can be saved without typing anything again.
  tamper(
    program,
    "CREATE TRIGGER refuse BEFORE INSERT ON songs BEGIN SELECT RAISE(ABORT, 'refused by the test'); END",
  )
  await button(editor, 'Save').click()
  await operator.getByText('A change could not be saved.').waitFor()
  tamper(program, 'DROP TRIGGER refuse')
  await operator.keyboard.press('Control+S')
  await noDialog(operator)
  expect(await storedSong(program, 'New hymn')).toMatchObject({
    artist: 'Nobody',
    chordPro: 'Second\n\nFirst\n\nThird',
    slides: [{ label: 'Verse 2' }, { label: 'Verse 1' }, { label: 'Chorus' }],
  })

  await row(program, 'New hymn').click({ button: 'right' })
  await choose(operator, 'Edit')
  await operator.getByRole('radio', { name: 'Slide by slide', checked: true }).waitFor()
  await field(operator, 'Author').fill(' ')
  await operator.keyboard.press('Control+S')
  await noDialog(operator)
  // An author of blanks is stored as no author: the property is missing, not empty.
  expect(await storedSong(program, 'New hymn')).not.toHaveProperty('artist')
})

test('a long library grows as it is scrolled, and picked songs are added and deleted together', async ({
  program,
}) => {
  const { operator } = program
  const songs = Array.from({ length: 400 }, (_, n) => song(`Hymn ${n}`, [`Psalm words ${n} here`]))
  await seed(program, { songs, items: [] })
  const rows = list(library(program), 'Songs').getByRole('listitem')
  const titles = async () => (await storedItems(program.operator)).map(({ title }) => title)

  await search(program, 'hymn')
  // Scrolling to each notice loads the next part, so the list grows from 150 to 300 and then to
  // all 400.
  for (const shown of [150, 300])
    await operator.getByText(`Showing ${shown} of 400.`).scrollIntoViewIfNeeded()
  await expect.poll(() => rows.count()).toBe(400)
  await search(program, 'hymn ')
  // Even one added space counts as a new query and brings the list back to its first 150 rows.
  await expect.poll(() => rows.count()).toBe(150)
  // The search looks in the words as well as the title, and ignores case and accents.
  await search(program, 'WORDS 2 HÉRE')
  await row(program, 'Hymn 2').getByText('Psalm words 2 here').dblclick()
  await expect.poll(() => onScreen(program)).toBe('Psalm words 2 here')

  await search(program, 'nothing like this')
  await library(program).getByText('Clear search').click()
  await row(program, 'Hymn 3').click()
  // Shift extends the selection from Hymn 3 up to Hymn 1, so it includes Hymn 2, which is on air.
  // That is why the Delete key is refused next.
  await row(program, 'Hymn 1').click({ modifiers: ['Shift'] })
  await operator.keyboard.press('Delete')
  await operator.getByText('It is on air').waitFor()
  await button(operator, 'Add 3 songs').click()
  // Hymn 2 is already in the running order and is not added twice, so three picked songs bring two
  // new items.
  await expect.poll(titles).toEqual(['Hymn 2', 'Hymn 1', 'Hymn 3'])
  const cued = (await storedItems(program.operator))[1]?.id
  // The first of the new items, Hymn 1, becomes the preview.
  await expect.poll(async () => (await showState(program)).preview?.itemId).toBe(cued)

  await row(program, 'Hymn 1').click()
  // Control adds a single song to the selection, leaving out those between.
  await row(program, 'Hymn 4').click({ modifiers: ['Control'] })
  await operator.keyboard.press('Delete')
  await operator.getByText('Delete 2 songs?').waitFor()
  await confirmDelete(operator)
  await undoAfter(operator, async () => {
    // Deleting Hymn 1 takes its item out of the running order as well. The focus moves to Hymn 5,
    // the row after the last deleted one.
    await expect.poll(titles).toEqual(['Hymn 2', 'Hymn 3'])
    await hasFocus(button(library(program), 'Actions for «Hymn 5»'))
  })
  // Undo puts the item back in its old place, not at the end. Hymn 4 had no item, so it is looked
  // up in the library instead.
  await expect.poll(titles).toEqual(['Hymn 2', 'Hymn 1', 'Hymn 3'])
  await expect.poll(() => storedSong(program, 'Hymn 4')).toBeDefined()
})

test('a song that could not be deleted keeps its item and is not reported as deleted', async ({
  program,
}) => {
  const { operator } = program
  await seed(program, { songs: [song('Hymn', ['Words'])], items: [] })
  await button(library(program), 'Add · Hymn').click()
  await expect.poll(() => storedItems(program.operator)).toHaveLength(1)
  program.allowError(/refused by the test/)
  // This trigger refuses deletions and leaves other changes alone. It is set after the song was
  // added, just before the attempt.
  tamper(
    program,
    "CREATE TRIGGER refuse BEFORE DELETE ON songs BEGIN SELECT RAISE(ABORT, 'refused by the test'); END",
  )
  await rowAction(library(program), 'Hymn', 'Delete')
  await confirmDelete(operator)
  await operator.getByText('could not be saved').waitFor()
  // Counting at once is enough here, because the failure message has already appeared.
  expect(await operator.getByText('Song deleted.').count()).toBe(0)
  // The button that read "Add" changes its name while the song has an item, so this shows that the
  // item is still there.
  await button(library(program), /^Already in the running order/).waitFor()
})
