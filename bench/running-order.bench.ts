/*
 * Times an operator's gestures in the running program, and the building of a playlist in this
 * process, against smaller or emptier cases. `untilPainted` performs one gesture inside the page,
 * and `timed` repeats it and takes the median. `runningOrder` measures with 30 items first, then
 * seeds 500 in the same launch. Its steps depend on their order, because each leaves behind the
 * selection, workspace and live state that later ones start from.
 */
import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from 'playwright'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { approximateMeasure } from '#render/text/measure.ts'
import { seed, sendIntent } from '../e2e/operator.ts'
import { Program } from '../e2e/program.ts'
import { buildPlaylist } from '../src/renderer/src/utils/library/build-playlist.ts'
import { generateRunningOrder } from './big-library.ts'
import { median, medianMs, type Row } from './row.ts'
import { drawingsOf } from './typing.ts'

const RUNS = 9
const FRAME_MS = 1000 / 60
/** Long enough for the saves, the scrolling and the thumbnails ahead of the view. */
const REST_MS = 600

type Gesture =
  | { click: string }
  | { key: string; alt?: boolean; on: string; untilChangeOf?: string }
  | { slide: number }
  | { request: true }

/** From the gesture to the end of the frame that shows its result. */
const untilPainted = (page: Page, gesture: Gesture): Promise<number> =>
  page.evaluate(async (what) => {
    const find = (selector: string) => document.querySelector<HTMLElement>(selector)!
    // A task posted from a frame callback runs after that callback, once the browser has had its
    // chance to draw the frame. The high priority keeps other queued tasks from lengthening the
    // time.
    const painted = () =>
      new Promise((resolve) =>
        requestAnimationFrame(() => void scheduler.postTask(() => resolve(0), { priority: 'user-blocking' })),
      )
    // Starts the clock just after a frame, so that runs begin at the same point. At 60 Hz even a
    // gesture without work then takes about 16.7 ms.
    await painted()
    const start = performance.now()
    if ('click' in what) find(what.click).click()
    else if ('request' in what) await window.api.presentationGetState()
    else if ('slide' in what) {
      const slider = find('[aria-label="Thumbnail size"]')
      // Calls the prototype's own setter on the slider. React shadows `value` on the element to
      // track it, and after a plain assignment it would ignore the event as no change.
      Reflect.set(HTMLInputElement.prototype, 'value', what.slide, slider)
      slider.dispatchEvent(new Event('input', { bubbles: true }))
    } else {
      // The observer must be in place before the key is sent, or a quick change would be missed.
      // Without `untilChangeOf` the promise is already resolved; with it, a change that doesn't
      // come leaves the gesture waiting.
      const changed = new Promise((resolve) => {
        if (!what.untilChangeOf) return resolve(0)
        new MutationObserver(resolve).observe(find(what.untilChangeOf), {
          subtree: true,
          characterData: true,
          childList: true,
        })
      })
      const init = { key: what.key, altKey: !!what.alt, bubbles: true, cancelable: true }
      find(what.on).dispatchEvent(new KeyboardEvent('keydown', init))
      await changed
    }
    await painted()
    return performance.now() - start
  }, gesture)

async function timed(page: Page, gesture: (run: number) => Gesture, before?: Gesture): Promise<number> {
  const times: number[] = []
  for (let run = 0; run < RUNS; run++) {
    // `before` restores the starting state outside the measured time, and the rest keeps its
    // aftermath out of the next figure.
    if (before) await untilPainted(page, before)
    await sleep(REST_MS)
    times.push(await untilPainted(page, gesture(run)))
  }
  return median(times)
}

function itemOfPages(count: number): ServiceItem {
  const slides = Array.from({ length: count }, (_, n) => ({
    id: `p${count}-${n}`,
    label: `Verse ${n + 1}`,
    lines: [`Page ${n} of ${count}`, 'over every hill'],
  }))
  return { id: `pages-${count}`, type: 'song', title: `${count} pages`, slides }
}

const rowOf = (id: string) => `[data-row-of="${id}"]`
const workspace = (nth: number) => ({ click: `header [role="radio"]:nth-of-type(${nth})` })
const [PREPARE, LIVE] = [workspace(1), workspace(2)]

async function publishing(items: ServiceItem[]): Promise<Row> {
  const build = (list: ServiceItem[]) => buildPlaylist(list, DEFAULT_THEMES, '', approximateMeasure)
  // New item objects and slide arrays, so nothing remembered by their identity can help.
  // `toReversed` below passes the same objects in another order.
  const fresh = await medianMs(RUNS, () =>
    build(items.map((item) => ({ ...item, slides: [...item.slides] }))),
  )
  const value = await medianMs(RUNS, () => build(items.toReversed()))
  return {
    what: 'paginate 500 items after a move',
    value,
    baseline: { what: 'all afresh', value: fresh },
    limit: 5,
  }
}

export default async function runningOrder(): Promise<Row[]> {
  await using program = await Program.launch()
  const page = program.operator
  // The three special items come first and make 500 with the 497 others, so the 30-item slice
  // holds them too.
  const items = [...[1, 12, 300].map(itemOfPages), ...generateRunningOrder(497)]
  const beside = (what: string, value: number, baseline: string, base: number, limit: number): Row => ({
    what,
    value,
    baseline: { what: baseline, value: base },
    limit,
  })
  const toLive = () => timed(page, () => LIVE, PREPARE)
  // Run 0 moves the row down and run 1 moves it back, so it stays near its place: nine runs leave
  // it one row lower.
  const move = () =>
    timed(page, (run) => ({ key: run % 2 ? 'ArrowUp' : 'ArrowDown', alt: true, on: rowOf('pages-12') }))
  // Selecting the one-page item before each opening makes the opening a real change. The last run
  // leaves the item open for the slider, whose value alternates between 210 and 220 so that each
  // step changes it.
  async function gridOf(pages: number) {
    const open = await timed(page, () => ({ click: rowOf(`pages-${pages}`) }), { click: rowOf('pages-1') })
    return { open, resize: await timed(page, (run) => ({ slide: run % 2 ? 220 : 210 })) }
  }

  await seed(program, { items: items.slice(0, 30) })
  const [moveOf30, liveOf30] = [await move(), await toLive()]
  await untilPainted(page, PREPARE)
  await seed(program, { items })
  const moveOf500 = await move()
  const [short, long] = [await gridOf(12), await gridOf(300)]
  // Leaves the 300-page item, so that its thumbnails don't weigh on the change of workspace.
  await untilPainted(page, { click: rowOf('pages-1') })
  const liveOf500 = await toLive()

  await untilPainted(page, { click: rowOf('pages-300') })
  await sendIntent(program, { type: 'take' })
  await sendIntent(program, { type: 'goLive' })
  const request = await timed(page, () => ({ request: true }))
  // The caption is awaited because a frame painted straight after the key might not yet show the
  // new slide.
  const step = { key: ' ', on: 'body', untilChangeOf: 'figure figcaption' }
  const next = await timed(page, () => step)
  const redrawn = await drawingsOf(page.locator('[data-show-surface] [data-stage-scale]'), () =>
    untilPainted(page, step),
  )

  return [
    await publishing(items),
    beside('move one row of 500, until painted', moveOf500, '30 items', moveOf30, 2 * FRAME_MS),
    beside('open an item of 300 pages', long.open, '12 pages', short.open, 1.5 * short.open),
    beside(
      'a step of the thumbnail slider, 300 pages',
      long.resize,
      '12 pages',
      short.resize,
      1.5 * short.resize,
    ),
    beside('change to Live with 500 items', liveOf500, '30 items', liveOf30, 2 * liveOf30),
    beside(
      'Next with 500 items, until painted',
      next,
      'an empty request and a frame',
      request,
      request + 2 * FRAME_MS,
    ),
    { what: 'thumbnails drawn again by Next', value: redrawn, unit: '', limit: 0 },
  ]
}
