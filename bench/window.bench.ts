/*
 * Measures the operator page twice, with a big library and with 10 songs and items, so that each
 * row shows what the size of the library adds. For each data directory a program is launched, its
 * page is loaded several times, and then three gestures are made on it. Loads are timed by marks
 * that the page sets, and gestures by how long its main thread was busy.
 */
import type { Page } from 'playwright'
import { loaded, reload } from '../e2e/operator.ts'
import { Program, removeDir, temporaryDir } from '../e2e/program.ts'
import { writeBigLibrary } from './big-library.ts'
import { median, type Row } from './row.ts'

const RUNS = 5
const FRAME_MS = 1000 / 60

/** Since the page began to load, until each of these marks. */
async function loadTimes(program: Program, marks: string[]): Promise<number[]> {
  // Each load starts a new timeline, so the marks read next belong to this load alone. A mark that
  // is absent gives NaN and not a time of zero.
  await reload(program)
  return program.operator.evaluate(
    (names) => names.map((name) => performance.getEntriesByName(name)[0]?.startTime ?? Number.NaN),
    marks,
  )
}

/** How long the page was busy with `act`, and with all that follows from it within a moment. */
async function busyMs(page: Page, act: () => Promise<unknown>): Promise<number> {
  const session = await page.context().newCDPSession(page)
  // With thread ticks, the durations count processor time and not time on the clock. The half
  // second waited below therefore adds only the work done in it.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const busy = async () =>
    (await session.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration')
      ?.value ?? 0
  const before = await busy()
  await act()
  await page.waitForTimeout(500)
  const seconds = (await busy()) - before
  await session.detach()
  return seconds * 1000
}

async function medianOf(once: (run: number) => Promise<number>): Promise<number> {
  const values: number[] = []
  for (let run = 0; run < RUNS; run++) values.push(await once(run))
  return median(values)
}

async function gestures(page: Page) {
  const { keyboard, mouse } = page
  const edit = await medianOf(async (run) => {
    // The focus is set before the measurement starts. The direction then alternates, so the row
    // goes back and forth between two places.
    await page.locator('[data-row-of="item-song-0"]').focus()
    return busyMs(page, () => keyboard.press(run % 2 ? 'Alt+ArrowUp' : 'Alt+ArrowDown'))
  })

  await keyboard.press('ControlOrMeta+k')
  const query = 'over every'
  const typing = await medianOf(async () => {
    await page.getByRole('combobox').fill('')
    // The query has 10 characters, so 50 ms of work count as 5 ms for each key. Emptying the field
    // comes first and is not measured.
    return (await busyMs(page, () => keyboard.type(query, { delay: 60 }))) / query.length
  })
  await keyboard.press('Escape')
  // An open dialog could take the mouse events meant for the divider.
  await page.getByRole('dialog').waitFor({ state: 'detached' })

  const steps = 60
  const drag = await medianOf(async (run) => {
    // The position is read again in each run, because the run before has moved the divider.
    const { x, y } = (await page.getByRole('separator', { name: 'Resize library' }).boundingBox())!
    await mouse.move(x, y + 50)
    await mouse.down()
    // Sixty moves over 60 pixels are one pixel each, to the right on even runs and back on odd
    // ones. The total is divided by the same 60.
    const busy = await busyMs(page, () => mouse.move(x + (run % 2 ? -steps : steps), y + 50, { steps }))
    await mouse.up()
    return busy / steps
  })
  return { edit, typing, drag }
}

async function measure(userDataDir: string) {
  await using program = await Program.launch({ userDataDir })
  await loaded(program)
  const runs: number[][] = []
  for (let run = 0; run < RUNS; run++)
    runs.push(await loadTimes(program, ['running-order-shown', 'published']))
  // Turns the runs into columns: [[300, 400], [320, 390], [310, 420]] gives 310 for the first mark
  // and 400 for the second.
  const [shown = 0, published = 0] = [0, 1].map((at) => median(runs.map((times) => times[at] ?? Number.NaN)))
  await program.operator.locator('[data-row-of="item-song-0"]').click()
  return { shown, published, ...(await gestures(program.operator)) }
}

export default async function operatorWindow(): Promise<Row[]> {
  const [bigDir, smallDir] = [temporaryDir(), temporaryDir()]
  try {
    writeBigLibrary(bigDir)
    writeBigLibrary(smallDir, { songs: 10, items: 10, bibles: 0 })
    // The second measurement starts only when the first has finished, so the two programs never
    // compete for the machine.
    const [big, small] = [await measure(bigDir), await measure(smallDir)]
    const row = (what: string, name: keyof typeof big, limit: number): Row => ({
      what,
      value: big[name],
      baseline: { what: '10 songs and items', value: small[name] },
      limit,
    })
    // The limit for publishing depends on the small library: 300 ms there allows 800 ms here. The
    // other limits are fixed.
    return [
      row('page load to the running order, 5000 songs and 500 items', 'shown', 500),
      row('page load to the first publish', 'published', small.published + 500),
      row('page busy for one edit of the running order', 'edit', FRAME_MS),
      row('page busy for a key in the palette', 'typing', FRAME_MS),
      row('page busy for a step of a divider', 'drag', FRAME_MS),
    ]
  } finally {
    for (const dir of [bigDir, smallDir]) removeDir(dir)
  }
}
