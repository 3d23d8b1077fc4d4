// One NDI source. A thread does one thing at a time, so the source is never destroyed under a frame.
import { parentPort, workerData } from 'node:worker_threads'
import { type AddressedFrame, openRuntime, type SenderSettings } from './runtime.ts'

export interface SenderSetup {
  runtimeFile: string
  settings: SenderSettings
}

export type SenderOrder = AddressedFrame | 'destroy'

const { runtimeFile, settings } = workerData as SenderSetup
const sender = openRuntime(runtimeFile).createSender(settings)

// The start and every order are answered with the number of receivers.
parentPort?.postMessage(0)
parentPort?.on('message', (order: SenderOrder) => {
  if (order === 'destroy') {
    sender.destroy()
    parentPort?.postMessage(0)
    parentPort?.close()
  } else {
    sender.video(order)
    parentPort?.postMessage(sender.connections())
  }
})
