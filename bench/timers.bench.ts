/*
 * Measures one running program in three parts: timers that tick in the panel and on two outputs, a
 * macro with as many actions as allowed, and a full list of saved messages. Some figures count how
 * often React draws rows, others are times until a change is painted. The parts run one after
 * another, because they share the program and its state.
 */
import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from 'playwright'
import { MACRO_LIMITS, PRESET_LIMITS, TIMER_LIMITS } from '#core/limits.ts'
import { output } from '#core/outputs/outputs.fixture.ts'
import type { MacroDef } from '#core/show/macro.ts'
import { field, list, openSection } from '../e2e/controls.ts'
import { saveOutputs } from '../e2e/hall.ts'
import { intend, loaded, reload } from '../e2e/operator.ts'
import { Program } from '../e2e/program.ts'
import { median, type Row } from './row.ts'
import { drawingsOf, keyToPaintMs } from './typing.ts'

const SECONDS = 6
const FRAME_MS = 1000 / 60
const TYPED = 'Please move your car'

/** When the first time shown under `selector` changes, by the text that it changes to. */
const flips = (page: Page, selector: string): Promise<Record<string, number>> =>
  page
    .locator(selector)
    .first()
    .evaluate(async (element, seconds) => {
      const seen: Record<string, number> = {}
      // Keeps the first moment at which each text was seen, since `??=` leaves an entry that is
      // already there. `Date.now` is used because the results of different pages are compared, and
      // `performance.now` counts from the start of each page.
      const note = () => (seen[/\d+:\d\d/.exec(element.textContent)?.[0] ?? ''] ??= Date.now())
      new MutationObserver(note).observe(element, { characterData: true, childList: true, subtree: true })
      await new Promise((resolve) => setTimeout(resolve, seconds * 1000))
      return seen
    }, SECONDS)

/**
 * Only texts seen on both sides count. With 9:58 at 2000 here and at 2012 there, and 9:57 on one
 * side only, the list is [12] and the median 12.
 */
const gapMs = (a: Record<string, number>, b: Record<string, number>): number =>
  median(Object.entries(a).flatMap(([text, at]) => (b[text] ? [Math.abs(at - b[text])] : [])))

async function timerRows(program: Program): Promise<Row[]> {
  const panel = await openSection(program.operator, 'Timers')
  // Ten minutes is far longer than the six seconds of each measurement, so the timers keep running
  // throughout.
  const timer = { name: 'Sermon', mode: 'countdown', durationMs: 600_000, targetTime: null } as const
  const start = (id: string) =>
    intend(program, { type: 'timerCreate', id, timer }, { type: 'timerStart', id })
  const drawingsPerSecond = async () => {
    // `drawingsOf` watches only the rows that exist when it is called and throws if there are
    // none, so the first row must be there before.
    const rows = list(panel, 'Timers').getByRole('listitem')
    await rows.first().waitFor()
    // 120 drawings in 6 seconds are 20 a second, one for each of twenty timers. The limit of 21
    // leaves little room for more.
    return (await drawingsOf(rows, () => sleep(SECONDS * 1000))) / SECONDS
  }

  await start('t0')
  const one = await drawingsPerSecond()
  // The first timer already runs, so the loop begins at 1. The pauses spread the starts, so that
  // the timers do not all change their second at the same moment.
  for (let n = 1; n < TIMER_LIMITS.timers; n++) await start(`t${n}`).then(() => sleep(40))
  const twenty = await drawingsPerSecond()

  await saveOutputs(program, [output('hall'), output('foyer', { target: 'window' })])
  await intend(program, { type: 'timerShow', id: 't0' })
  for (const id of ['hall', 'foyer']) await (await program.output(id)).getByText(/\d:\d\d/).waitFor()
  // The three pages are watched at the same time, because only seconds that all of them show can
  // be compared.
  const [here, hall, foyer] = await Promise.all([
    flips(program.operator, '[aria-label="Timers"] [role="timer"]'),
    program.output('hall').then((page) => flips(page, 'body')),
    program.output('foyer').then((page) => flips(page, 'body')),
  ])
  // Timers left running would go on changing the page while the macro and the messages are
  // measured.
  for (let n = 0; n < TIMER_LIMITS.timers; n++) await intend(program, { type: 'timerDelete', id: `t${n}` })

  return [
    {
      what: 'row drawings, twenty running timers',
      value: twenty,
      unit: 'a second',
      limit: 21,
      baseline: { what: 'one timer', value: one },
    },
    {
      what: 'a second flips on panel and output, apart by',
      value: gapMs(here, hall),
      limit: FRAME_MS,
      baseline: { what: 'two outputs', value: gapMs(hall, foyer) },
    },
  ]
}

async function macroRow({ operator }: Program): Promise<Row> {
  // Only the last action sets "Last step", so finding that text proves that the whole macro has
  // reached the page. With a length of 1, the only action is also the last.
  const macroOf = (length: number): MacroDef => ({
    id: `m${length}`,
    name: 'Messages',
    color: 'slate',
    actions: Array.from({ length }, (_, n) => ({
      type: 'setMessage',
      text: n === length - 1 ? 'Last step' : `Step ${n}`,
    })),
  })
  const answerToPaintMs = (macro: MacroDef) =>
    operator
      .evaluate(async (only) => {
        await window.api.macrosSave([only])
        const times: number[] = []
        for (let run = 0; run < 9; run++) {
          // Without clearing the message and waiting, the text of the run before could still be on
          // the page and end the loop below too early.
          await window.api.presentationIntent({ type: 'setMessage', text: null })
          await new Promise((resolve) => setTimeout(resolve, 300))
          await window.api.macroRun(only.id)
          const answered = performance.now()
          // At least one frame passes even if the text is already there. Frame callbacks run
          // before the paint, so the timeout after the loop is what moves the end of the
          // measurement past it.
          do await new Promise(requestAnimationFrame)
          while (!document.body.textContent.includes('Last step'))
          await new Promise((resolve) => setTimeout(resolve))
          times.push(performance.now() - answered)
        }
        return times
      }, macro)
      .then(median)

  return {
    what: 'a macro of 20 actions, from its answer to paint',
    value: await answerToPaintMs(macroOf(MACRO_LIMITS.actions)),
    limit: 2 * FRAME_MS,
    baseline: { what: 'one intent', value: await answerToPaintMs(macroOf(1)) },
  }
}

async function messageRows(program: Program): Promise<Row[]> {
  const panel = await openSection(program.operator, 'Messages')
  // Typed before anything is saved, which makes it the baseline for the same keys later.
  const noneSaved = await keyToPaintMs(field(panel, 'Message'), TYPED)
  const saved = Array.from({ length: PRESET_LIMITS.messagePresets }, (_, n) => ({
    id: `m${n}`,
    text: `Notice ${n}`,
    kind: 'audience' as const,
  }))
  // The messages are saved through the API and not in the panel, so the page is loaded again
  // before its rows are read.
  await program.operator.evaluate((all) => window.api.messagePresetsSave(all), saved)
  await reload(program)
  const rows = list(panel, 'For the screen').getByRole('listitem')
  await rows.first().waitFor()
  let key = 0
  // One round of typing gives both figures: the drawings are the result, and the time for a key is
  // set from inside the work.
  const drawings = await drawingsOf(
    rows,
    async () => (key = await keyToPaintMs(field(panel, 'Message'), TYPED)),
  )
  return [
    {
      what: 'a key to paint, 100 saved messages',
      value: key,
      baseline: { what: 'none saved', value: noneSaved },
    },
    { what: 'saved rows drawn while typing', value: drawings, unit: '', limit: 0 },
  ]
}

export default async function timers(): Promise<Row[]> {
  await using program = await Program.launch()
  await loaded(program)
  return [...(await timerRows(program)), await macroRow(program), ...(await messageRows(program))]
}
