/*
 * Measures the slide designer: dragging, resizing, opening a large deck and searching many decks.
 * The baselines of the first three rows come from a page that draws the same slides without the
 * editor, and they run before the program is launched. The decks are saved through the window's
 * own API and the window is reloaded to show them. Work in the window is counted as processor time
 * of its page, and drags are divided by the number of moves.
 */
import type { Locator, Page } from 'playwright'
import type { DeckSlide } from '#core/decks/deck.ts'
import type { DesignElement } from '#core/decks/design.ts'
import { button, choose, noDialog, openSection } from '../e2e/controls.ts'
import { loaded, reload } from '../e2e/operator.ts'
import { Program } from '../e2e/program.ts'
import { searchDecks } from '../src/renderer/src/components/deck/deck-search.ts'
import { newDeck, newElement, newSlide } from '../src/renderer/src/components/deck/defaults.ts'
import { fullSlide } from './deck-slides.ts'
import { rowsInPage } from './in-page.ts'
import { medianMs, type Row } from './row.ts'

const MOVES = 60

const deckOf = (name: string, slides: DeckSlide[]) => ({ ...newDeck(name, ''), slides })

/** The page's own processor time for scripts, styles and layout, so that a busy machine counts little. */
async function workMs(page: Page, work: () => Promise<unknown>): Promise<number> {
  // The metrics are running totals in seconds, so the work is the difference between two readings,
  // turned into milliseconds.
  const session = await page.context().newCDPSession(page)
  // `threadTicks` counts only the time for which the thread really ran, which leaves out waiting.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const spent = async () =>
    (await session.send('Performance.getMetrics')).metrics
      .filter(({ name }) => /^(Script|RecalcStyle|Layout)Duration$/.test(name))
      .reduce((sum, { value }) => sum + value * 1000, 0)
  const before = await spent()
  await work()
  const total = (await spent()) - before
  await session.detach()
  return total
}

/**
 * Gives the mean work of one pointer move while `grip` is dragged, and leaves the slide as it was.
 */
async function moveMs(grip: Locator): Promise<number> {
  const page = grip.page()
  await grip.hover()
  // Read once, before anything moves. All the targets are worked out from this place, although the
  // element then follows the pointer.
  const { x, y, width, height } = (await grip.boundingBox())!
  async function pull() {
    for (let move = 0; move < MOVES; move++) {
      await page.mouse.move(x + width / 2 + 5 + move, y + height / 2 + 5 + move)
      // Lets the thumbnail catch up each time, so that its work is counted.
      await page.evaluate(() =>
        new Promise(requestAnimationFrame).then(() => new Promise(requestAnimationFrame)),
      )
    }
  }
  await page.mouse.down()
  // The first pull is not counted. It starts the drag and warms the code up, and the second
  // repeats the same path.
  await pull()
  const total = await workMs(page, pull)
  await page.mouse.up()
  // Takes the drag back, so that the next measurement starts from the same layout.
  await page.keyboard.press('ControlOrMeta+z')
  return total / MOVES
}

async function searchRow(): Promise<Row> {
  const words = (seed: number) =>
    `Réunion ${seed} of the parish council in the hall after the morning service`
  // Text 3 of deck 2 has the same words as text 2 of deck 3. None of them contains “harvest”, so
  // no search can stop early at a hit, and all 75,000 texts are gone through.
  const texts = Array.from({ length: 500 }, (_, deck) =>
    Array.from({ length: 150 }, (__, text) => words(deck + text)),
  )
  const decks = texts.map((own) =>
    deckOf(
      'Deck',
      own.map((text) => newSlide('', [newElement('text', text)])),
    ),
  )
  // One string per deck, made before the timing, so that the baseline is nothing but a plain text
  // search.
  const joined = texts.map((own) => own.join('\n'))
  // The window folds them in idle time.
  searchDecks(decks, 'a')
  return {
    what: 'One search key, 500 decks of 150 texts',
    value: await medianMs(9, () => searchDecks(decks, 'harvest')),
    baseline: {
      what: 'folded once',
      value: await medianMs(9, () => joined.filter((text) => text.includes('harvest'))),
    },
    limit: 16,
  }
}

export default async function deckBench(): Promise<Row[]> {
  // Matched by position, so the order must stay that of the rows which `deck.page.tsx` returns.
  const [one, all, thumbnails] = await rowsInPage('bench/deck.page.tsx')
  await using program = await Program.launch()
  const page = program.operator
  const large = (element: DesignElement) =>
    newSlide('', [{ ...element, box: { x: 100, y: 20, w: 900, h: 900 } }])
  const decks = [
    deckOf(
      'Largest',
      Array.from({ length: 300 }, (_, index) => fullSlide(index)),
    ),
    deckOf('Code', [large(newElement('qr', 'Giving')), large(newElement('shape'))]),
  ]
  await loaded(program)
  for (const deck of decks) await page.evaluate((sent) => window.api.deckSave(sent), deck)
  // The decks were saved behind the window's back, so it loads anew before the section is opened.
  await reload(program)
  const library = await openSection(page, 'Presentations')
  const boxes = page.locator('[data-design-element]')

  // The menu is opened before the count starts. What counts is the work from choosing “Edit” until
  // the first element is there.
  async function open(name: string): Promise<number> {
    await button(library, `Actions for «${name}»`).click()
    return workMs(page, () => choose(page, 'Edit').then(() => boxes.first().waitFor()))
  }
  async function resizeMs(slide: number): Promise<number> {
    await page.getByRole('option', { name: `Slide ${slide}` }).click()
    // Works only on a slide with a single element, since a Playwright click refuses a locator with
    // several matches. Both slides of “Code” are like that.
    await boxes.click()
    return moveMs(page.locator('[data-handle="se"]'))
  }

  const opening = await open('Largest')
  const dragOne = await moveMs(boxes.first())
  // Comes after the drag of one element. With all selected, pulling the first one takes the other
  // 39 along.
  await page.keyboard.press('ControlOrMeta+a')
  const dragAll = await moveMs(boxes.first())
  await page.getByText('Cancel').click()
  // The first designer must be gone before the second deck is opened from the library behind it.
  await noDialog(page)
  await open('Code')

  return [
    { what: 'Drag one of 40 elements, a move', value: dragOne, baseline: one!, limit: 8 },
    { what: 'Drag all 40, a move', value: dragAll, baseline: all!, limit: 10 },
    { what: 'Open a deck of 300 slides of 40 elements', value: opening, baseline: thumbnails!, limit: 300 },
    await searchRow(),
    {
      what: 'Resize a 900 px QR code, a move',
      value: await resizeMs(1),
      baseline: { what: 'a shape', value: await resizeMs(2) },
      limit: 8,
    },
  ]
}
