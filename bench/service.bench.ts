// A very long service out of a very large library, with a video, timers and two phones.
import type { Page } from 'playwright'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { VERSES } from '../e2e/hall.ts'
import { intend, loaded, runFromPalette, seed } from '../e2e/operator.ts'
import { launchDeviceBrowser, pair, PHONE, startServer } from '../e2e/phone.ts'
import { Program, removeDir, temporaryDir } from '../e2e/program.ts'
import { generateRunningOrder, writeBigLibrary, writeMediaLibrary } from './big-library.ts'
import { median, type Row } from './row.ts'
import { paintedAt } from './slide-paint.ts'
import { askMain, WATCHED_MAIN } from './watch-main.ts'

const FRAME_MS = 1000 / 60
const WARM_UP = 500
const CHANGES = 5000
/** The service goes round these, so that the caches are full after the warm-up and only a leak still grows. */
const ITEMS_IN_ROUND = 20

async function keyToPaint(program: Program, projector: Page): Promise<Row> {
  const { operator } = program
  const changes: number[] = []
  const empty: number[] = []
  // Expects the first verse on the projector at the start. Even runs go on to the second and odd
  // runs go back, so 30 runs end where they began.
  for (let run = 0; run < 30; run++) {
    await operator.waitForTimeout(300)
    // Set before the key is pressed, so that a quick paint can't be missed.
    const watch = await projector.evaluateHandle(paintedAt, VERSES[run % 2 ? 0 : 1])
    const pressedAt = await operator.evaluate(
      (key) => {
        document.body.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
        // The two pages have different time origins. Adding the origin gives a time since the
        // epoch, which can be compared with the projector's.
        return performance.timeOrigin + performance.now()
      },
      run % 2 ? 'ArrowLeft' : ' ',
    )
    changes.push((await watch.evaluate(({ time }) => time)) - pressedAt)

    await operator.waitForTimeout(300)
    // The clock runs inside the page, which keeps Playwright's own round trip out of the figure.
    // The timeout set in the frame callback ends the wait after that frame.
    const request = await operator.evaluate(async () => {
      const start = performance.now()
      await window.api.getDisplays()
      await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
      return performance.now() - start
    })
    empty.push(request)
  }
  // The goal moves with the machine: a baseline of 20 ms allows 20 + 33.3 = 53.3 ms.
  const baseline = { what: 'an empty request and a repaint', value: median(empty) }
  return {
    what: 'key to the slide on the projector',
    value: median(changes),
    baseline,
    limit: baseline.value + 2 * FRAME_MS,
  }
}

/** Each change is drawn before the next key comes. */
const changeSlides = (operator: Page, count: number, lastItemId: string): Promise<void> =>
  operator.evaluate(
    async ([times, last]) => {
      for (let change = 0; change < times; change++) {
        const { program } = await window.api.presentationGetState()
        // Reaching the last item's first slide ends the round: the opening is put in the preview
        // and Enter takes it, instead of a space for the next slide. The state is read anew for
        // each change, so the keys follow what is really on air.
        if (program?.itemId === last)
          await window.api.presentationIntent({ type: 'selectPreview', itemId: 'opening', slideIndex: 0 })
        const key = program?.itemId === last ? 'Enter' : ' '
        document.body.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
        await new Promise(requestAnimationFrame)
      }
    },
    [count, lastItemId] as const,
  )

async function pageMegabytes(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page)
  // Collects twice, because the first pass can release objects that become garbage only then.
  // Without this the figure would include waste that is merely waiting to be collected, and would
  // look like a leak.
  for (let pass = 0; pass < 2; pass++) await session.send('HeapProfiler.collectGarbage')
  const { usedSize, embedderHeapUsedSize } = await session.send('Runtime.getHeapUsage')
  await session.detach()
  // Adds the JavaScript heap and the embedder's heap, which holds DOM objects, and turns bytes
  // into units of 1,048,576: 52,428,800 bytes give 50.
  return (usedSize + embedderHeapUsedSize) / 2 ** 20
}

async function longService(userDataDir: string): Promise<Row[]> {
  // `await using` closes the phones first and then the program, in the reverse of their
  // declaration, also when a step throws.
  await using program = await Program.launch({ userDataDir, env: WATCHED_MAIN })
  await using phones = await launchDeviceBrowser()
  const { operator } = program
  await loaded(program)
  const video = await operator.evaluate(
    async () => (await window.api.mediaList()).find(({ kind }) => kind === 'video')?.hash ?? '',
  )
  const items: ServiceItem[] = [
    {
      id: 'opening',
      type: 'song',
      title: 'Opening',
      slides: VERSES.map((line, index) => ({ id: `v${index}`, label: '', lines: [line] })),
    },
    {
      id: 'clip',
      type: 'video',
      title: 'Clip',
      slides: [{ id: 'clip', label: '', lines: [], kind: 'video', mediaPath: video }],
    },
    ...generateRunningOrder(498),
  ]
  // `changeSlides` needs `crossItemsOnNext` to get from one item to the next. The cut keeps a
  // transition out of the key latency; the crossfade is set after that measurement.
  await seed(program, { items, settings: { crossItemsOnNext: true, transition: { kind: 'cut', ms: 0 } } })
  await runFromPalette(program, 'opening')
  await operator.keyboard.press('Enter')
  const projector = await program.output()
  await projector.getByText(VERSES[0]).waitFor()
  // Measured before the phones and timers join, with the first verse already on the projector as
  // `keyToPaint` expects.
  const latency = await keyToPaint(program, projector)

  const { origin } = await startServer(program)
  for (let phone = 0; phone < 2; phone++) await pair(program, await phones.newPage(PHONE), origin)
  for (const id of ['service', 'sermon']) {
    const timer = { name: id, mode: 'countup', durationMs: 0, targetTime: null } as const
    await intend(program, { type: 'timerCreate', id, timer }, { type: 'timerStart', id })
  }
  await intend(
    program,
    { type: 'timerShow', id: 'sermon' },
    { type: 'setTransition', transition: { kind: 'crossfade', ms: 400 } },
  )

  async function after(count: number) {
    await changeSlides(operator, count, items[ITEMS_IN_ROUND]?.id ?? '')
    await operator.waitForTimeout(2000)
    const { blockMs, waitMs, megabytes } = await askMain(program)
    return {
      blockMs,
      waitMs,
      'the main process': megabytes,
      'the operator page': await pageMegabytes(operator),
      'the projector page': await pageMegabytes(projector),
    }
  }
  await askMain(program)
  // The elements are awaited from left to right, so 500 changes come before the first reading and
  // another 4500 before the second, 5000 in total.
  const [early, late] = [await after(WARM_UP), await after(CHANGES - WARM_UP)]
  // Growth of a tenth since the warm-up is allowed: 50 MB then gives a limit of 55 MB.
  const memory = (['the main process', 'the operator page', 'the projector page'] as const).map(
    (whose): Row => ({
      what: `heap of ${whose} after ${CHANGES} slide changes`,
      value: late[whose],
      unit: 'MB',
      baseline: { what: `after ${WARM_UP}`, value: early[whose] },
      limit: 1.1 * early[whose],
    }),
  )
  return [
    latency,
    ...memory,
    {
      what: 'longest block of the main process meanwhile',
      value: Math.max(early.blockMs, late.blockMs),
      limit: 16,
    },
    { what: 'longest wait for it, the time to wake it included', value: Math.max(early.waitMs, late.waitMs) },
  ]
}

export default async function service(): Promise<Row[]> {
  const userDataDir = temporaryDir()
  try {
    writeBigLibrary(userDataDir)
    await writeMediaLibrary(userDataDir, 3000)
    // The `await` matters: without it `finally` would remove the directory while the program is
    // still using it.
    return await longService(userDataDir)
  } finally {
    removeDir(userDataDir)
  }
}
