/*
 * Converts each posted frame to straight alpha in place and transfers its memory back uncopied.
 */
import { parentPort } from 'node:worker_threads'
import type { AlphaJob } from './off-thread.ts'
import { unpremultiplyBgra } from './unpremultiply.ts'

parentPort?.on('message', (job: AlphaJob) => {
  unpremultiplyBgra(new Uint8Array(job.pixels))
  parentPort?.postMessage(job, [job.pixels])
})
