/*
 * Drives the frame pump with a fake sender and fake timers, mostly by calling `tick` by hand so
 * that each test decides when a frame goes out. Frames are 2 by 1 pixels, 8 bytes of one value, so
 * the first byte sent tells which frame it was. The last two tests leave the ticking to the real
 * frame clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { NDI_FRAME_RATES } from '#core/outputs/config.ts'
import { FakeSender } from './fake-sender.fixture.ts'
import { NdiFramePump, type FramePumpOptions } from './frame-pump.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const settle = () => vi.advanceTimersByTimeAsync(0)
const filled = (value: number) => Buffer.alloc(8, value)

function setUp(options: Partial<FramePumpOptions> = {}) {
  const sender = new FakeSender()
  const errors: unknown[] = []
  const all = { width: 2, height: 1, fps: 30 as const, alpha: false, ...options }
  const pump = new NdiFramePump(sender, all, undefined, (error) => errors.push(error))
  // Settles first, so that a finished send has cleared its place; otherwise the pump would count
  // this tick as dropped.
  async function tick() {
    await settle()
    pump.tick()
    return sender.frames.at(-1)?.data[0]
  }
  return { pump, sender, errors, tick }
}

test('repeats the newest frame while on air and sends an empty one otherwise', async () => {
  const { pump, sender, tick } = setUp()
  pump.paint(filled(1), 2, 1)
  await tick()
  expect(sender.frames).toEqual([
    {
      xres: 2,
      yres: 1,
      frameRateN: 30_000,
      frameRateD: 1000,
      fourCC: Buffer.from('BGRX').readUInt32LE(),
      pictureAspectRatio: 2,
      frameFormatType: 1,
      lineStrideBytes: 8,
      data: filled(0),
    },
  ])
  pump.show()
  // Both are ignored: 1 by 2 has the right 8 bytes but the wrong sides, and the 16 bytes do not
  // fit 2 by 1. Frame 1 is repeated instead.
  pump.paint(filled(2), 1, 2)
  pump.paint(Buffer.alloc(16, 3), 2, 1)
  expect([await tick(), await tick()]).toEqual([1, 1])
  // Going off air forgets the painted frame, so the next show starts empty.
  pump.blank()
  pump.show()
  expect(await tick()).toBe(0)
})

test('frames with alpha go out with straight alpha', async () => {
  const { pump, sender, tick } = setUp({ alpha: true })
  pump.show()
  pump.paint(filled(128), 2, 1)
  // Colour 128 at alpha 128 is full intensity: 128 * 255 / 128 = 255.
  expect(await tick()).toBe(255)
  expect(sender.frames[0]?.fourCC).toBe(Buffer.from('BGRA').readUInt32LE())
})

test('a late send makes ticks drop, a failed one is reported, and stopping waits for the frame in flight', async () => {
  const { pump, sender, errors, tick } = setUp()
  sender.late = true
  pump.start()
  await tick()
  await tick()
  expect([pump.sent, pump.dropped]).toEqual([1, 1])
  sender.inFlight.reject('cable')
  await tick()
  expect([pump.sent, errors]).toEqual([2, ['cable']])

  // Both calls share one departure, which is why `destroyed` ends at 1. The `start` afterwards has
  // no effect and leaves no timer.
  const stopped = Promise.all([pump.stop(), pump.stop()])
  await settle()
  expect(sender.destroyed).toBe(0)
  sender.inFlight.resolve()
  await stopped
  pump.start()
  await tick()
  expect([sender.destroyed, pump.sent, pump.connections(), vi.getTimerCount()]).toEqual([1, 2, 0, 0])
})

test('only the newest frame waits for conversion, and none survives going off air', async () => {
  const jobs: (PromiseWithResolvers<Buffer> & { frame: Buffer })[] = []
  const { pump, errors, tick } = setUp({
    alpha: true,
    unpremultiply(frame) {
      const job = { frame, ...Promise.withResolvers<Buffer>() }
      jobs.push(job)
      return job.promise
    },
  })
  pump.show()
  // Frame 1 goes to conversion at once; 2 waits and is replaced by 3.
  for (const value of [1, 2, 3]) pump.paint(filled(value), 2, 1)
  jobs[0]?.resolve(filled(11))
  expect(await tick()).toBe(11)
  pump.paint(filled(4), 2, 1)
  jobs[1]?.reject('worker gone')
  expect([await tick(), errors]).toEqual([11, ['worker gone']])

  pump.paint(filled(5), 2, 1)
  pump.blank()
  pump.show()
  // This is the conversion of frame 4, begun before `blank`, so its result is discarded. Frame 5
  // was still waiting and is never converted.
  jobs[2]?.resolve(filled(14))
  expect(await tick()).toBe(0)
  expect(jobs.map(({ frame }) => frame[0])).toEqual([1, 3, 4])
})

test.each(NDI_FRAME_RATES)('the clock keeps %i frames a second', async (fps) => {
  const { pump } = setUp({ fps })
  pump.start()
  // The last tick is due at 10,000 ms, and the 5 ms leave room for rounding. A plain 33 ms
  // interval would give 303 ticks at 30 fps instead of 300.
  await vi.advanceTimersByTimeAsync(10_005)
  expect(pump.sent).toBe(fps * 10)
})

test('a long stall is not made up for in a burst', async () => {
  const { pump } = setUp({ fps: 50 })
  pump.start()
  const now = performance.now.bind(performance)
  // The clock leaps 60 s ahead, which is 3000 ticks of 20 ms. They are skipped, and the 100 ms
  // that really pass give 5.
  const stalled = vi.spyOn(performance, 'now').mockImplementation(() => now() + 60_000)
  await vi.advanceTimersByTimeAsync(100)
  stalled.mockRestore()
  expect(pump.sent).toBe(5)
})
