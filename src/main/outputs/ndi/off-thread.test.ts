/*
 * Tests the conversion to straight alpha with real worker threads: how frames reach the worker,
 * and what happens to them when it dies or cannot start.
 */
import { markAsUntransferable, Worker } from 'node:worker_threads'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { offThreadUnpremultiply } from './off-thread.ts'

afterEach(() => void vi.restoreAllMocks())

const PAINTED = [50, 100, 25, 128]
/**
 * Colour times 255 / 128, rounded: 50 gives 100, 100 gives 199 and 25 gives 50; alpha stays 128.
 */
const STRAIGHT = Buffer.from([100, 199, 50, 128])
/**
 * Wraps a buffer of exactly these four bytes, so the memory can be moved whole.
 */
const ownFrame = () => Buffer.from(Uint8Array.from(PAINTED).buffer)

function alphaWorker(): Worker {
  const worker = new Worker(new URL('alpha-worker.ts', import.meta.url))
  onTestFinished(() => void worker.terminate())
  return worker
}

test('one worker converts every frame: moved to it where possible, else copied', async () => {
  const create = vi.fn(alphaWorker)
  const own = ownFrame()
  const view = Buffer.from([0, 0, 0, 0, ...PAINTED]).subarray(4)
  const pinned = ownFrame()
  markAsUntransferable(pinned.buffer)

  const convert = offThreadUnpremultiply(create)
  expect(await Promise.all([own, view, pinned].map(convert))).toEqual([STRAIGHT, STRAIGHT, STRAIGHT])
  // Length 0 shows that the first frame's memory was moved; the other two were copied and stay
  // readable.
  expect([own.length, [...view], [...pinned]]).toEqual([0, PAINTED, PAINTED])
  expect(create).toHaveBeenCalledOnce()
})

test.each([
  ['throw new Error("out of memory")', 'out of memory'],
  ['process.exit(3)', 'alpha worker exited (3)'],
])('after a worker that does %s, frames are converted on this thread', async (code, message) => {
  const create = vi.fn(() => new Worker(code, { eval: true }))
  const convert = offThreadUnpremultiply(create)
  // The frame waiting when the worker dies is lost; the next one is converted here, without a
  // second worker.
  await expect(convert(ownFrame())).rejects.toThrow(message)
  expect(await convert(ownFrame())).toEqual(STRAIGHT)
  expect(create).toHaveBeenCalledOnce()
})

test('a worker that cannot be started costs no frame', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  const convert = offThreadUnpremultiply(() => new Worker('not a path'))
  expect([await convert(ownFrame()), await convert(ownFrame())]).toEqual([STRAIGHT, STRAIGHT])
  // The first failure is remembered, so the second frame makes no new attempt.
  expect(logged).toHaveBeenCalledOnce()
})
