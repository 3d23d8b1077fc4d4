import type { Worker } from 'node:worker_threads'
import type { NdiSender } from './module.ts'
import type { NdiRuntime } from './runtime.ts'
import type { SenderOrder } from './sender-worker.ts'

interface Caller extends PromiseWithResolvers<void> {
  /** The thread reads these very bytes, so they are kept from the garbage collector until it has answered. */
  pixels: Buffer | undefined
}

/**
 * The sender that runs on `worker`. A send compresses its frame, which takes a third of a frame's time:
 * on the shared thread pool, a few sources would hold up every read of a file.
 */
export async function threadedSender(worker: Worker, addressOf: NdiRuntime['addressOf']): Promise<NdiSender> {
  const waiting: Caller[] = []
  let receivers = 0
  let failure: unknown
  let ended = false

  function answer(pixels?: Buffer): Promise<void> {
    const caller = { ...Promise.withResolvers<void>(), pixels }
    if (ended) caller.reject(failure)
    else waiting.push(caller)
    return caller.promise
  }

  function ask(order: SenderOrder, pixels?: Buffer): Promise<void> {
    worker.postMessage(order, [])
    return answer(pixels)
  }

  worker.on('message', (count: number) => {
    receivers = count
    waiting.shift()?.resolve()
  })
  worker.on('error', (error) => (failure = error))
  worker.on('exit', () => {
    ended = true
    receivers = 0
    failure ??= new Error('The NDI source has ended')
    for (const caller of waiting.splice(0)) caller.reject(failure)
  })

  await answer()
  return {
    video: async ({ data, ...format }) => ask({ ...format, data: addressOf(data) }, data),
    connections: () => receivers,
    destroy: () => ask('destroy'),
  }
}
