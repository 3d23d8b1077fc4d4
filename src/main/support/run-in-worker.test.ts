/*
 * Runs small scripts in real worker threads to see which failures are tried again on the main
 * thread. A crash or a silent end is, but running out of memory or time is not, since the same job
 * would burden the main thread too.
 */
import { once } from 'node:events'
import { Worker } from 'node:worker_threads'
import { afterEach, expect, test, vi } from 'vitest'
import { retryOnMainThread, runInWorker, WORKER_TIMEOUT_MS } from './run-in-worker.ts'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/**
 * The small heap makes the memory case fail quickly.
 */
const workerOf = (code: string) =>
  new Worker(code, { eval: true, resourceLimits: { maxOldGenerationSizeMb: 16 } })

function run(start: () => Worker) {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  return runInWorker(start).catch(retryOnMainThread('failed', () => Promise.resolve('main thread')))
}

test.each([
  [
    'answers',
    `require('worker_threads').parentPort.postMessage('worker'); setInterval(() => {}, 9)`,
    'worker',
  ],
  ['throws', 'throw new Error()', 'main thread'],
  ['ends without a word', '', 'main thread'],
])('a worker that %s', async (_, code, answer) => {
  const worker = workerOf(code)
  // Listens before the job starts, so an early exit is not missed. The worker that answers keeps
  // an interval running and would not exit by itself.
  const ended = new Promise((resolve) => worker.on('exit', resolve))
  expect(await run(() => worker)).toBe(answer)
  await ended
})

test('a job that used up the memory is not tried again', async () => {
  const job = run(() => workerOf('for (const all = []; ; ) all.push([all.length])'))
  await expect(job).rejects.toMatchObject({ code: 'ERR_WORKER_OUT_OF_MEMORY' })
})

test('a job that used up the time is ended and not tried again', async () => {
  // Faked before the job starts, so that its time limit runs on the fake clock.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const worker = workerOf('for (;;);')
  const job = run(() => worker)
  vi.advanceTimersByTime(WORKER_TIMEOUT_MS)
  await Promise.all([expect(job).rejects.toThrow('worker timed out'), once(worker, 'exit')])
})
