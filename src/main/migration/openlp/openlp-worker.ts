/*
 * Runs the job it was started with and posts back the result.
 */
import { parentPort, workerData } from 'node:worker_threads'
import { type OpenLpJob, runOpenLpJob } from './job.ts'

parentPort?.postMessage(runOpenLpJob(workerData as OpenLpJob))
