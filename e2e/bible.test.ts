/*
 * Drives the Bible section of the running program: importing, looking up, showing, renaming and
 * deleting. Most tests store made-up Bibles whose verses name their Bible, book, chapter and
 * verse, so the text on screen proves which one was chosen. The steps within a test build on each
 * other, as the stored Bibles, the running order and the screen carry over. Waiting for a heading
 * or text before the next press keeps the test from acting on the passage shown before.
 */
import { expect } from 'vitest'
import type { BibleData } from '#core/bible/bible.ts'
import { CANON, type CanonBook } from '#core/bible/canon.ts'
import { USFM_BOOKS } from '#core/bible/formats/usfm-books.ts'
import { bibleSection, chooseOption, importFiles, lookUp, openBibles } from './bible.ts'
import { button, choose } from './controls.ts'
import { test } from './fixture.ts'
import { fileIn } from './media-files.ts'
import { expectOnAir } from './on-air.ts'
import { reload, tamper } from './operator.ts'
import type { Program } from './program.ts'
import { storedTitles } from './service.ts'

/** Five chapters of 20 verses in each book; every verse says where it stands. */
function bible(id: string, language: 'it' | 'en', books: readonly CanonBook[], words = ''): BibleData {
  // The chapter comes in as an index from 0. The slash keeps these words apart from references
  // such as "3:16".
  const verses = (osis: string, chapter: number) =>
    Array.from({ length: 20 }, (_, verse) => `${words}${id} ${osis} ${chapter + 1}/${verse + 1}.`)
  return {
    id,
    name: id,
    abbreviation: id,
    language,
    books: books.map((book) => ({
      name: book[language],
      short: book.osis,
      chapters: Array.from({ length: 5 }, (_, chapter) => verses(book.osis, chapter)),
    })),
  }
}

/**
 * Leaves out the first 39 books, so Matthew has index 0 here but 39 in the full canon.
 */
const NEW_TESTAMENT = CANON.slice(39)

const writeFiles = (dir: string, files: Record<string, string>): string[] =>
  Object.entries(files).map(([name, content]) => fileIn(dir, name, content))

const press = (program: Program, name: string | RegExp) => button(bibleSection(program), name).click()

test('one USFM file per book becomes one Bible, which goes on air and outlives a restart', async ({
  launch,
  userDataDir,
}) => {
  // The files hold two verses of chapter 3, with a footnote in the first and a section title
  // between them; neither belongs to the words of a verse.
  const files = [...USFM_BOOKS].map(([code, { it }]) => [
    `${code}.usfm`,
    `\\id ${code}\n\\h ${it}\n\\toc3 ${it.slice(0, 3)}\n\\c 3\n\\v 16 Testo di ${it}\\f + \\ft nota\\f*.\n\\s1 Titolo\n\\v 17 Altro.`,
  ])
  const program = await launch()
  await openBibles(program, [bible('Older', 'en', NEW_TESTAMENT)])
  // Sorted by file name, the books arrive in another order than the canon's.
  await importFiles(program, writeFiles(userDataDir, Object.fromEntries(files)).toSorted())
  await program.operator.getByText('“Bibbia importata” imported (66 books)').waitFor()

  // The older Bible is English, so the heading "Giovanni" shows that the imported one is in use.
  await lookUp(program, 'John 3:16', 'Giovanni 3:16')
  await press(program, 'Live')
  expect(await expectOnAir(program, 'Testo di Giovanni.')).not.toContain('Titolo')
  await program.quit()

  const restarted = await launch()
  // Nothing is saved this time, and Ruth is missing from the older Bible, so the passage must come
  // from the stored import.
  await openBibles(restarted)
  await lookUp(restarted, 'Rt 3,17', 'Rut 3:17')
})

test('a passage in two translations goes live from any verse, and follows a change of Bible', async ({
  program,
}) => {
  const english = bible('Second', 'en', NEW_TESTAMENT)
  // Empties John 3:17 in the English Bible: book index 3, chapter index 2, verse index 16. The
  // second row below therefore has Italian words alone.
  english.books[3]?.chapters[2]?.splice(16, 1, '')
  await openBibles(program, [bible('Prima', 'it', CANON), english])
  const section = bibleSection(program)
  await chooseOption(program, 'Second translation', 'Second · EN')
  await lookUp(program, 'Gv 3:16-4:2', 'Giovanni 3:16-4:2 · John 3:16-4:2')
  const rows = section.locator('[data-nav]')
  await expect
    .poll(async () => (await rows.allTextContents()).slice(0, 2))
    .toEqual(['3:16Prima John 3/16.Second John 3/16.', '17Prima John 3/17.'])

  // The rows begin at verse 16, so index 4 is verse 20.
  await rows.nth(4).dblclick()
  expect(await expectOnAir(program, 'Prima John 3/20.')).toContain('Second John 3/20.')

  // The same title and the same kind of item, with other words.
  await chooseOption(program, 'Second translation', 'No second translation')
  await lookUp(program, 'Tit 1:1', 'Tito 1:1')
  await press(program, 'Live')
  await expectOnAir(program, 'Prima Titus 1/1.')
  // In Italian this Bible calls the book "Tito" too, so the item sent next differs from the live
  // one by its words alone.
  await program.operator.evaluate(() => window.api.updateBibleInfo('Second', { language: 'it' }))
  await reload(program)
  await openBibles(program)
  await lookUp(program, 'Tit 1:1', 'Tito 1:1')
  await chooseOption(program, 'Bible', 'Second · IT')
  // Live must not be pressed while the words of the other Bible are still shown.
  await section.getByText('Second Titus 1/1.').waitFor()
  await press(program, 'Live')
  await expectOnAir(program, 'Second Titus 1/1.')
})

test('words are found and marked; verses are picked, and dragged even from outside the canon', async ({
  program,
}) => {
  // Three books of five chapters with 20 verses make the 300 matches expected below.
  const catholic = bible('Prima', 'it', CANON.slice(0, 3), 'Perché è così: ')
  // This book has no place in the canon and brings its own name, which the title of its item must
  // keep.
  catholic.books.push({ name: 'Товит', short: 'Тов', chapters: [['Libro della storia di Tobi']] })
  await openBibles(program, [catholic])
  const section = bibleSection(program)
  const rows = section.locator('[data-nav]')

  await lookUp(program, 'perche', '300 verses contain these words · first 200 shown')
  await expect.poll(() => rows.count(), { timeout: 15_000 }).toBe(200)
  // The search was typed without the accent, but the mark covers the word as it is written.
  expect(await rows.first().locator('mark').allTextContents()).toEqual(['Perché'])

  await press(program, 'Actions for «Genesi 2:1»')
  await choose(program.operator, 'Open the chapter')
  await section.getByRole('heading', { name: 'Genesi 2:1-20' }).waitFor()
  // Verse 4 is picked before verse 2; the title still lists them in the order of the text.
  await rows.nth(3).click({ modifiers: ['ControlOrMeta'] })
  await rows.nth(1).click({ modifiers: ['ControlOrMeta'] })
  await press(program, 'Add 2 verses')
  await expect.poll(() => storedTitles(program.operator)).toEqual(['Genesi 2:2,4'])

  await lookUp(program, '"storia di"', '1 verse contains these words')
  await rows
    .first()
    .dragTo(program.operator.getByRole('region', { name: 'Running order' }).getByText('Genesi 2:2,4'))
  await expect.poll(() => storedTitles(program.operator)).toContain('Товит 1:1')

  // The same two words in the other order: quotes ask for the exact phrase.
  await section.getByRole('searchbox').fill('"di storia"')
  await program.operator.keyboard.press('Enter')
  await section.getByRole('alert').getByText('No verse contains').waitFor()
  // Typing on in the search box must clear the alert at once, as the count does not wait.
  await program.operator.keyboard.press('x')
  expect(await section.getByRole('alert').count()).toBe(0)
})

test('files that are no Bible change nothing, and Next answers while one is read', async ({
  program,
  userDataDir,
}) => {
  await openBibles(program, [bible('Prima', 'it', CANON)])
  const { operator } = program
  await lookUp(program, 'Gv 3', 'Giovanni 3:1-20')
  await press(program, 'Live')
  await expectOnAir(program, 'Prima John 3/1.')

  const verse = '<verse osisID="Gen.1.1">In the beginning</verse>'
  // The first file breaks off inside a verse and the second is well formed but has no verse. The
  // third puts a huge verse number beside an ordinary one, and the fourth repeats one verse
  // 200,000 times to keep the reader busy.
  const [cut = '', empty = '', far = '', large = ''] = writeFiles(userDataDir, {
    'cut.xml': `<osis><osisText>${verse}<verse osisID="Gen.1.2">And the`,
    'empty.xml': '<XMLBIBLE><BIBLEBOOK bnumber="1"><CHAPTER cnumber="1"/></BIBLEBOOK></XMLBIBLE>',
    'far.csv': 'Genesis,1,999999999,Far away\nGenesis,1,1,In the beginning',
    'large.xml': `<osis><osisText osisIDWork="Large">${verse.repeat(200_000)}</osisText></osis>`,
  })
  await importFiles(program, [cut, empty])
  await operator.getByText('Format not recognised.').waitFor()
  // Neither of the two refused files may leave a Bible behind.
  expect(await operator.evaluate(() => window.api.getBibleList())).toHaveLength(1)
  await importFiles(program, [far])
  await operator.getByText('“Bibbia” imported (1 book)').waitFor()

  // The wait is set up before the import, or a worker that starts quickly would be missed.
  const reading = operator.waitForEvent('worker')
  await importFiles(program, [large])
  await reading
  // The key is pressed while the large file is being read, and verse 2 has to go on air before the
  // import reports its end.
  await operator.keyboard.press('ArrowRight')
  await expectOnAir(program, 'Prima John 3/2.')
  await operator.getByText('“Large” imported (1 book)').waitFor({ timeout: 45_000 })
})

test('a picked chapter stays its book in another Bible, which can be renamed and deleted', async ({
  program,
}) => {
  // The shorter Bible starts at Matthew, so a chapter remembered by the position of its book would
  // land in another book after a switch.
  await openBibles(program, [bible('Full', 'en', CANON), bible('Short', 'en', NEW_TESTAMENT)])
  const { operator } = program
  const section = bibleSection(program)
  const picker = operator.getByRole('dialog', { name: 'Choose a book and chapter' })
  async function pick(book: string, chapter: string) {
    await press(program, 'Books')
    await button(picker, book).click()
    await button(picker, chapter).click()
    await section.getByRole('heading', { name: `${book} ${chapter}:1-20` }).waitFor()
  }
  await chooseOption(program, 'Bible', 'Short · EN')
  await pick('Matthew', '5')
  await chooseOption(program, 'Bible', 'Full · EN')
  await section.getByText('Full Matt 5/1.').waitFor()
  await pick('Mark', '2')
  await chooseOption(program, 'Bible', 'Short · EN')
  await section.getByText('Short Mark 2/1.').waitFor()

  await press(program, 'Language and name')
  const form = operator.getByRole('dialog', { name: 'Language and name' })
  await form.getByRole('button', { name: 'Language' }).click()
  await operator.getByRole('option', { name: 'Spanish' }).click()
  // The book was stored as "Mark"; its name follows the language chosen for the Bible.
  await section.getByRole('heading', { name: 'Marcos 2:1-20' }).waitFor()
  const name = form.getByRole('textbox', { name: 'Name' })
  program.allowError('read only')
  // The trigger makes SQLite abort any update of a Bible, so that saving the name fails with a
  // known message.
  tamper(program, "CREATE TRIGGER refuse BEFORE UPDATE ON bibles BEGIN SELECT RAISE(ABORT, 'read only'); END")
  await name.fill('Refused')
  await operator.keyboard.press('Enter')
  await operator.getByText('Could not save the changes: read only').waitFor()
  // After the refusal the field goes back to the stored name.
  await expect.poll(() => name.inputValue()).toBe('Short')
  tamper(program, 'DROP TRIGGER refuse')
  await name.fill(' Nuevo ')
  // Leaving with Escape instead of Enter keeps the new name too, without its outer blanks.
  await operator.keyboard.press('Escape')
  await section.getByText('Nuevo · 20 verses').waitFor()

  await press(program, 'Add · Marcos 2:1-20')
  await expect.poll(() => storedTitles(program.operator)).toEqual(['Marcos 2:1-20'])
  await press(program, 'More actions')
  await choose(operator, 'Delete Bible')
  await button(operator, 'Delete').click()
  // With its Bible gone, the section turns to the other one and stays at the same chapter.
  await section.getByText('Full Mark 2/1.').waitFor()
  await operator.getByRole('region', { name: 'Running order' }).getByText('Marcos 2:1-20').dblclick()
  // The item in the running order still has the words of the deleted Bible, so it does not need it
  // to go live.
  await expectOnAir(program, 'Short Mark 2/1.')
})
