/*
 * Measures how long Bible files take to read, how fast the search answers and how long an import
 * blocks the operator window. One generated Bible feeds all of it: it is turned into OSIS text for
 * the parser and the import, and handed as data to the launched program for the searches. Reading
 * is timed in this process before the program starts. Within the program the searches run before
 * the import, although their rows come last in the result. The window is timed by code that runs
 * inside its page.
 */
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from 'playwright'
import type { BibleData } from '#core/bible/bible.ts'
import { bibleFromFiles } from '#core/bible/import.ts'
import { verseIndexOf } from '#core/bible/search.ts'
import { parseXml } from '#core/xml.ts'
import { bibleSection, importFiles, lookUp, openBibles } from '../e2e/bible.ts'
import { Program } from '../e2e/program.ts'
import { generateBible } from './big-library.ts'
import { median, medianMs, type Row } from './row.ts'

/**
 * Taken off the times of the later word searches, so that only the work counts: 280 ms until the
 * rows show becomes 30 ms.
 */
const LOOKUP_DELAY_MS = 250
const TYPING_MS = 2000

/**
 * Indexes count from 0 and OSIS numbers from 1, so the first text of a book's first chapter gets
 * an ID ending in `.1.1`. Texts go in unescaped, so neither they nor what `markUp` returns may
 * hold a bare `&` or `<`.
 */
function toOsis({ books }: BibleData, markUp: (text: string) => string): string {
  const verses = books.flatMap(({ short, chapters }) =>
    chapters.flatMap((texts, chapter) =>
      texts.map(
        (text, verse) => `<verse osisID="${short}.${chapter + 1}.${verse + 1}">${markUp(text)}</verse>`,
      ),
    ),
  )
  return `<osis><osisText osisIDWork="Read">${verses.join('\n')}</osisText></osis>`
}

/**
 * The limit follows the machine: if the parse alone takes 200 ms, the whole reading may take 300
 * ms.
 */
async function reading(content: string): Promise<Row> {
  const parse = await medianMs(3, () => parseXml(content))
  return {
    what: `read an OSIS file of ${Math.round(content.length / 1e6)} MB`,
    value: await medianMs(3, () => bibleFromFiles([{ name: 'bible.xml', content }])),
    baseline: { what: 'the XML parse alone', value: parse },
    limit: parse * 1.5,
  }
}

/** The longest time for which the page could not run a timer while `work` went on. */
async function longestBlock(page: Page, work: () => Promise<unknown>): Promise<number> {
  // The handle keeps `seen` alive in the page, where the timer goes on changing it while `work`
  // runs out here.
  const watch = await page.evaluateHandle(() => {
    const seen = { last: performance.now(), longest: 0, timer: 0 }
    // A busy page delays the tick, so the gap between two ticks shows the block. The gap includes
    // the normal wait of about 4 ms, so an idle page does not give 0.
    seen.timer = window.setInterval(() => {
      seen.longest = Math.max(seen.longest, performance.now() - seen.last)
      seen.last = performance.now()
    }, 4)
    return seen
  })
  await work()
  return watch.evaluate(({ timer, longest }) => (clearInterval(timer), longest))
}

/** From a change of the search field until a frame shows `rows` rows; with none asked for, until the next frame. */
const typeAndPaint = (page: Page, text: string, rows?: number): Promise<number> =>
  page.evaluate(
    async ([typed, wanted]) => {
      const section = document.querySelector('section[aria-label="Bible"]')!
      // The first row of the old list. While it is still in the document, the old results are
      // showing and must not be taken for the new ones.
      const before = section.querySelector('[data-nav]')
      const shown = () =>
        !wanted || (!before?.isConnected && section.querySelectorAll('[data-nav]').length >= wanted)
      // The timeout set within the frame callback fires after that frame has been drawn, so the
      // paint is part of the time.
      const frame = () => new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)))
      // With the old text selected, the insertion replaces it instead of adding to it.
      section.querySelector<HTMLInputElement>('input[type="search"]')!.select()
      const start = performance.now()
      document.execCommand('insertText', false, typed)
      do await frame()
      while (!shown())
      return performance.now() - start
    },
    [text, rows] as const,
  )

async function searching(program: Program, bible: BibleData): Promise<Row[]> {
  const { operator } = program
  // Each run gets a new object with a new `books` array, so that no index kept for an earlier
  // object can be reused.
  const index = await medianMs(3, () => verseIndexOf({ ...bible, books: [...bible.books] }))
  const verses = verseIndexOf(bible)
  const pass = await medianMs(5, () => verses.filter(({ folded }) => folded.includes(' grace')))
  // The texts go in one after another, each replacing the last. Without `rows`, a time ends at the
  // next frame and no lookup delay is in it.
  const medianOf = async (texts: string[], rows?: number) => {
    const times: number[] = []
    for (const text of texts) times.push(await typeAndPaint(operator, text, rows))
    return median(times)
  }
  const keys = '123456789'.split('')

  await bibleSection(program).getByRole('searchbox').focus()
  // The index is built in the time that an operator takes to type a word.
  await sleep(TYPING_MS)
  // Looks for the longest block and not the time taken, so the lookup delay needs no subtraction
  // here.
  const first = await longestBlock(operator, () => typeAndPaint(operator, 'grace', 200))
  const words = ['light', 'morning', 'rise', 'hill', 'sing']
  const inView = (await medianOf(words, 1)) - LOOKUP_DELAY_MS
  // Types the same words again. The field still holds “sing” when “light” is typed, so every word
  // is a change.
  const all = (await medianOf(words, 200)) - LOOKUP_DELAY_MS
  const overHits = await medianOf(keys)
  await lookUp(program, 'Ps 1-7', 'Psalms 1:1-7:26')
  // Seven chapters of 26 verses make 182 rows, and `nth` counts from 0, so 181 is the last one.
  await bibleSection(program).locator('[data-nav]').nth(181).waitFor()
  const overVerses = await medianOf(keys)
  // The digits typed over the verses are still in the field. The hint must have replaced the rows
  // before the baseline with an empty body is taken.
  await bibleSection(program).getByText('Look up a passage or words').waitFor()
  const emptyBody = { what: 'with an empty body', value: await medianOf(keys) }
  const onePass = { what: 'one pass over the index', value: pass }

  return [
    {
      what: 'longest task of the first word search',
      value: first,
      baseline: { what: 'the index built in one go', value: index },
      limit: 50,
    },
    { what: 'a later search, the rows in view painted', value: inView, baseline: onePass, limit: 50 },
    { what: 'a later search, all 200 rows there', value: all, baseline: onePass, limit: 50 },
    { what: 'a key typed over 200 hits', value: overHits, baseline: emptyBody, limit: emptyBody.value + 16 },
    {
      what: 'a key typed over 182 verses',
      value: overVerses,
      baseline: emptyBody,
      limit: emptyBody.value + 16,
    },
  ]
}

async function importing(program: Program, content: string): Promise<Row[]> {
  const { operator } = program
  const file = join(program.userDataDir, 'large.xml')
  writeFileSync(file, content)
  // The gap that the watch itself finds in a window with nothing to do.
  const idle = { what: 'the window idle', value: await longestBlock(operator, () => sleep(2000)) }
  let whileReading = 0
  const whole = await longestBlock(operator, async () => {
    // Listens before the import begins, since a worker that started earlier than the listener
    // would be missed.
    const started = operator.waitForEvent('worker', { timeout: 60_000 })
    await importFiles(program, [file])
    const worker = await started
    // This inner watch lasts from the worker's start until it closes. The outer one also covers
    // the file being handed over and the result coming back, up to the notice.
    whileReading = await longestBlock(operator, () => new Promise((done) => worker.once('close', done)))
    await operator.getByText('“Read” imported').waitFor()
  })
  return [
    { what: 'window blocked while that file is read', value: whileReading, baseline: idle, limit: 50 },
    { what: 'the same with its way over the channel', value: whole, baseline: idle, limit: 50 },
  ]
}

export default async function bibles(): Promise<Row[]> {
  const bible = generateBible('b1')
  // `$&` stands for the matched word, so each word ends up in a `w` element of its own. That gives
  // the parser an element per word, where the plain file has one per verse.
  const tagged = toOsis(bible, (text) => text.replace(/\S+/g, '<w lemma="strong:H07225">$&</w>'))
  const read = [await reading(toOsis(bible, String)), await reading(tagged)]

  await using program = await Program.launch()
  await openBibles(program, [bible])
  const searched = await searching(program, bible)
  return [...read, ...(await importing(program, tagged)), ...searched]
}
