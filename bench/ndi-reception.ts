/*
 * Checks how many NDI frames reach a real receiver while a song is stepped through, at 30 and then
 * at 60 frames per second. Each rate has its own program, which first shows the song on an
 * ordinary output to get a baseline for blocks of the main process, then on an NDI output.
 * Stepping and receiving run side by side over the same ten seconds.
 */
import type { NdiFrameRate } from '#core/outputs/config.ts'
import { output } from '#core/outputs/outputs.fixture.ts'
import { prepareSong } from '../e2e/hall.ts'
import { Receiver, sourcePorts } from '../e2e/ndi/receiver.ts'
import { intend } from '../e2e/operator.ts'
import { Program } from '../e2e/program.ts'
import type { Row } from './row.ts'
import { longestBlock, WATCHED_MAIN } from './watch-main.ts'

const SPAN_MS = 10_000

/** A new slide fades in every two seconds. Without a receiver the runtime compresses nothing. */
async function stepThroughSong(program: Program): Promise<number> {
  // The result is dropped: this call only begins the span that the last one reports on.
  await longestBlock(program)
  // Five steps, starting and ending with next. The wait runs alongside the intent, so a step takes
  // two seconds in all unless the intent is slower.
  for (let step = 0; step < SPAN_MS / 2000; step++) {
    await Promise.all([
      intend(program, { type: step % 2 ? 'prev' : 'next' }),
      program.operator.waitForTimeout(2000),
    ])
  }
  return longestBlock(program)
}

async function reception(fps: NdiFrameRate): Promise<Row[]> {
  await using program = await Program.launch({ env: WATCHED_MAIN })
  await prepareSong(program, [output('main')])
  await intend(program, { type: 'goLive' })
  const baseline = { what: 'a projector instead', value: await stepThroughSong(program) }

  await prepareSong(program, [
    output('ndi', { target: 'ndi', ndi: { sourceName: 'Bench', fps, alpha: false } }),
  ])
  await intend(program, { type: 'goLive' })
  using receiver = new Receiver('Bench', await program.waitFor('the source', () => sourcePorts()[0]))
  // Waits for a frame with a bright second byte in some pixel of four bytes. Undefined means not
  // yet.
  await program.waitFor('the slide', () =>
    receiver.next((_, pixels) => pixels.some((byte, at) => at % 4 === 1 && byte > 200) || undefined),
  )

  const arrivals: number[] = []
  async function receive(): Promise<void> {
    const end = performance.now() + SPAN_MS
    while (performance.now() < end) await receiver.next(() => arrivals.push(performance.now()))
  }
  // What was queued during the search for the slide would count as frames that were not due.
  for (let frame = 0; frame < fps; frame++) await receiver.next(() => {})
  const [block] = await Promise.all([stepThroughSong(program), receive()])
  // At 30 fps 300 frames are due, so 297 arrivals give 1 percent. Surplus frames count as 0, not
  // as a negative loss.
  const missed = Math.max(0, 100 - (100 * arrivals.length) / ((fps * SPAN_MS) / 1000))
  return [
    { what: `1080p${fps}: frames due that no receiver got`, value: missed, unit: '%', limit: 1 },
    { what: '  longest block of the main process', value: block, limit: 16, baseline },
  ]
}

export default async (): Promise<Row[]> => [...(await reception(30)), ...(await reception(60))]
