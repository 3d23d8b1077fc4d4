/*
 * Measures the path from a change of slide to the outputs, partly on fixtures in this process and
 * partly in the launched program. The fixtures show how often a change reads shared state and how
 * evenly NDI frames are paced; a real worker shows what converting a translucent frame costs the
 * main thread. The groups run one after another, so only the clocks, which mostly wait, share
 * their ten seconds.
 */
import { randomFillSync } from 'node:crypto'
import { performance as nodePerformance } from 'node:perf_hooks'
import { setTimeout as sleep } from 'node:timers/promises'
import { Worker } from 'node:worker_threads'
import { NDI_FRAME_RATES, type NdiFrameRate } from '#core/outputs/config.ts'
import { output } from '#core/outputs/outputs.fixture.ts'
import { Program } from '../e2e/program.ts'
import { Hall } from '../src/main/outputs/hall.fixture.ts'
import { FakeSender } from '../src/main/outputs/ndi/fake-sender.fixture.ts'
import { frameClock, type PumpTimers } from '../src/main/outputs/ndi/frame-clock.ts'
import { NdiFramePump } from '../src/main/outputs/ndi/frame-pump.ts'
import { offThreadUnpremultiply } from '../src/main/outputs/ndi/off-thread.ts'
import { unpremultiplyBgra } from '../src/main/outputs/ndi/unpremultiply.ts'
import { median, medianMs, type Row } from './row.ts'
import { songOnAir, stepToPaintMs } from './slide-paint.ts'

const FRAME_MS = 1000 / 60

async function eightOutputs(): Promise<Row[]> {
  const runs = 2000
  // Alternates between next and prev, so 2000 changes stay on the same two positions of the song.
  const change = (hall: Hall) =>
    medianMs(runs, (run) => hall.controller.dispatch({ type: run % 2 ? 'prev' : 'next' }))
  const targets = ['display', 'display', 'window', 'window', 'ndi', 'ndi', 'browser', 'browser'] as const
  const hall = new Hall()
    .open(...targets.map((target, index) => output(`o${index}`, { target })))
    .do('goLive')
  // Lets work queued by opening the outputs finish before the traces are cleared.
  await sleep(0)
  const windowCalls = hall.opened.map(({ window }) => window.calls)
  // Empties the arrays in place, because the hall goes on writing to these same ones.
  for (const trace of [hall.reads, ...windowCalls]) trace.length = 0

  const value = await change(hall)
  // Disposed before the baseline runs, so the eight outputs cannot slow it down.
  hall.manager.dispose()
  // An average: 2000 reads during 2000 changes give 1, the most that is allowed however many
  // outputs are open.
  const perChange = (name: string) => hall.reads.filter((read) => read === name).length / runs
  const counted = (what: string, count: number, limit: number) => ({ what, value: count, unit: '', limit })
  return [
    {
      what: 'one change on eight outputs',
      value,
      baseline: { what: 'no output', value: await change(new Hall().do('goLive')) },
    },
    counted('  reads of the displays', perChange('displays'), 1),
    counted("  reads of the operator's display", perChange('operator'), 1),
    counted('  states resolved', 1 + perChange('state'), 1),
    counted('  reads of the themes', perChange('themes'), 1),
    counted('  window calls', windowCalls.flat().length / runs, 0),
  ]
}

/** In percent of the frame rate, between the first and the last frame of ten seconds. */
async function rateError(fps: NdiFrameRate, timers: PumpTimers): Promise<number> {
  const times: number[] = []
  // Notes the time of each frame instead of sending it.
  const sender = Object.assign(new FakeSender(), { video: async () => void times.push(performance.now()) })
  const pump = new NdiFramePump(sender, { width: 1920, height: 1080, fps, alpha: false }, timers)
  pump.start()
  await sleep(10_000)
  await pump.stop()
  // Frames are one more than the intervals between them: 601 frames in 10,000 ms make 60 per
  // second. A rate of 59.4 where 60 is wanted gives an error of 1 percent.
  const rate = ((times.length - 1) * 1000) / (times.at(-1)! - times[0]!)
  return Math.abs(rate / fps - 1) * 100
}

async function clockRow(fps: NdiFrameRate): Promise<Row> {
  // Both clocks run at the same time and so under the same load.
  const [value, plain] = await Promise.all([
    rateError(fps, frameClock),
    rateError(fps, { setInterval, clearInterval }),
  ])
  return {
    what: `NDI clock error at ${fps} fps`,
    value,
    unit: '%',
    limit: 0.2,
    baseline: { what: 'plain timer', value: plain },
  }
}

async function alphaConversion(): Promise<Row[]> {
  const noise = randomFillSync(Buffer.alloc(1920 * 1080 * 4))
  // Every fourth byte is an alpha value. The remainder plus 1 keeps it between 1 and 254 (0
  // becomes 1, 255 becomes 2), so no pixel is fully clear or opaque and could take a short cut.
  for (let alpha = 3; alpha < noise.length; alpha += 4) noise[alpha] = 1 + (noise[alpha]! % 254)
  const worker = new Worker(new URL('../src/main/outputs/ndi/alpha-worker.ts', import.meta.url))
  const convert = offThreadUnpremultiply(() => worker)
  // A first conversion outside the samples, so that starting the worker is not counted.
  const started = convert(Buffer.from(noise))
  // Nothing else keeps this process alive.
  worker.ref()
  await started
  const samples = { inWorker: [] as number[], busy: [] as number[], inPlace: [] as number[] }
  for (let run = 0; run < 40; run++) {
    // Each run works on fresh copies, which leaves the noise as the same input for all forty.
    const [moved, kept] = [Buffer.from(noise), Buffer.from(noise)]
    const before = nodePerformance.eventLoopUtilization()
    samples.inWorker.push(await medianMs(1, () => convert(moved)))
    // Passing the earlier reading gives the difference since then. Its active part is the
    // milliseconds in which this thread was not idle.
    samples.busy.push(nodePerformance.eventLoopUtilization(before).active)
    samples.inPlace.push(await medianMs(1, () => unpremultiplyBgra(kept)))
  }
  // The worker now keeps the process alive, so it has to be ended.
  await worker.terminate()
  const baseline = { what: 'on the main thread', value: median(samples.inPlace) }
  return [
    {
      what: 'translucent 1080p frame to the worker and back',
      value: median(samples.inWorker),
      limit: 10,
      baseline,
    },
    { what: '  main thread busy meanwhile', value: median(samples.busy), limit: 1, baseline },
  ]
}

async function intentToPaint(): Promise<Row> {
  await using program = await Program.launch()
  const page = await songOnAir(program)

  const changes: number[] = []
  const empty: number[] = []
  for (let run = 0; run < 40; run++) {
    changes.push(await stepToPaintMs(program, page, run))

    // The two parts of the baseline: a request that changes nothing, and a repaint of the output
    // page. Taking them between the changes exposes both to the same conditions.
    const request = await program.operator.evaluate(async () => {
      const start = performance.now()
      await window.api.getDisplays()
      return performance.now() - start
    })
    const repaint = await page.evaluate(async () => {
      const start = performance.now()
      // A timeout set in an animation frame runs after that frame has been handled, so the time
      // includes the drawing.
      await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
      return performance.now() - start
    })
    empty.push(request + repaint)
  }
  const baseline = { what: 'empty request and a repaint', value: median(empty) }
  // Allows two frames at 60 Hz, about 33.3 ms, on top of the baseline: 10 ms there sets a limit of
  // 43.3 ms.
  return {
    what: 'intent to painted slide',
    value: median(changes),
    limit: baseline.value + 2 * FRAME_MS,
    baseline,
  }
}

export default async (): Promise<Row[]> => [
  ...(await eightOutputs()),
  ...(await Promise.all(NDI_FRAME_RATES.map(clockRow))),
  ...(await alphaConversion()),
  await intentToPaint(),
]
