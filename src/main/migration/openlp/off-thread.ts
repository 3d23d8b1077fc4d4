/*
 * Gives a reader that runs each job in a worker, and on the main thread when the worker itself
 * fails.
 */
import { retryOnMainThread, runInWorker, type StartWorker } from '../../support/run-in-worker.ts'
import type { OpenLpJobResult, ReadOpenLp } from './job.ts'

export function openLpReader(startWorker: StartWorker): ReadOpenLp {
  return async (job) => {
    const result = await runInWorker<OpenLpJobResult>(() => startWorker('openlp-worker', job)).catch(
      retryOnMainThread('[migration] OpenLP worker failed, reading on the main thread', async () => {
        const { runOpenLpJob } = await import('./job.ts')
        return runOpenLpJob(job)
      }),
    )
    // An unreadable database arrives as a result, so it rejects here without a second attempt.
    if (!result.ok) throw new Error(result.error)
    // The answer is of the job's kind, which the message no longer says.
    return result.answer as never
  }
}
