import type { Worker } from 'node:worker_threads'
import { asRecord } from '#core/parse.ts'

/** Starts a thread of the worker built from `<name>.ts`, with `job` as its `workerData`. */
export type StartWorker = (name: `${string}-worker`, job: unknown) => Worker

export const WORKER_TIMEOUT_MS = 180_000

export class WorkerTimeout extends Error {
  constructor() {
    super('worker timed out')
  }
}

/** Answers the first message of the worker that `start` creates, and ends the worker. */
export async function runInWorker<Result>(start: () => Worker): Promise<Result> {
  const worker = start()
  const { promise, resolve, reject } = Promise.withResolvers<Result>()
  const timer = setTimeout(() => reject(new WorkerTimeout()), WORKER_TIMEOUT_MS)
  worker.on('message', resolve)
  worker.on('error', reject)
  worker.on('exit', (code) => reject(new Error(`worker exited (${code})`)))
  try {
    return await promise
  } finally {
    clearTimeout(timer)
    void worker.terminate()
  }
}

/**
 * For the `catch` of `runInWorker`: does the job on the main thread when the worker was at fault. A file
 * that used up the worker's time or memory would do the same to the show, so that failure stands.
 */
export function retryOnMainThread<Result>(logLine: string, job: () => Promise<Result>) {
  return (error: unknown): Promise<Result> => {
    if (error instanceof WorkerTimeout || asRecord(error).code === 'ERR_WORKER_OUT_OF_MEMORY') throw error
    console.error(logLine, error)
    return job()
  }
}
