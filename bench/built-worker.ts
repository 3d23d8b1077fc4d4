import { join } from 'node:path'
import { Worker } from 'node:worker_threads'
import { OUT } from '../scripts/lib/paths.ts'
import type { StartWorker } from '../src/main/support/run-in-worker.ts'

/** Starts the workers of the built program from a bench, which runs outside it. */
export const startWorker: StartWorker = (name, job) =>
  new Worker(join(OUT, 'main', `${name}.cjs`), { workerData: job })
