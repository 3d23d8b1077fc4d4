import { unpremultiplyBgra } from './unpremultiply.ts'

/** The message to the alpha worker and back; its pixels are transferred. */
export interface AlphaJob {
  id: number
  pixels: ArrayBuffer
}

export interface AlphaWorker {
  postMessage(job: AlphaJob, transfer: ArrayBuffer[]): void
  on(event: 'message', listener: (job: AlphaJob) => void): unknown
  on(event: 'error' | 'messageerror', listener: (error: unknown) => void): unknown
  on(event: 'exit', listener: (code: number) => void): unknown
  unref(): void
}

/** The frame handed in may be unreadable afterwards. */
export type Unpremultiply = (frame: Buffer) => Promise<Buffer>

/** Starts its worker on first use. Once that has failed, frames are converted on the calling thread. */
export function offThreadUnpremultiply(create: () => AlphaWorker): Unpremultiply {
  const pending = new Map<number, PromiseWithResolvers<Buffer>>()
  let worker: AlphaWorker | undefined
  let broken = false
  let seq = 0

  function fail(error: unknown): void {
    broken = true
    worker = undefined
    for (const caller of pending.values()) caller.reject(error)
    pending.clear()
  }

  function start(): void {
    try {
      worker = create()
    } catch (error) {
      console.error('[ndi] alpha worker unavailable, converting on the main thread', error)
      broken = true
      return
    }
    worker.on('message', ({ id, pixels }) => {
      pending.get(id)?.resolve(Buffer.from(pixels))
      pending.delete(id)
    })
    worker.on('error', fail)
    worker.on('messageerror', fail)
    worker.on('exit', (code) => fail(new Error(`alpha worker exited (${code})`)))
    // Last: a message listener added afterwards would keep the process alive again.
    worker.unref()
  }

  return async (frame) => {
    if (!worker && !broken) start()
    if (!worker) return unpremultiplyBgra(frame)
    const id = ++seq
    post(worker, id, frame)
    const caller = Promise.withResolvers<Buffer>()
    pending.set(id, caller)
    return caller.promise
  }
}

function post(worker: AlphaWorker, id: number, frame: Buffer): void {
  const transfer = (pixels: ArrayBuffer) => worker.postMessage({ id, pixels }, [pixels])
  const transferCopy = () => transfer(new Uint8Array(frame).buffer)
  const { buffer } = frame
  // Transferring the memory under a mere view would take it from its other owners.
  if (!(buffer instanceof ArrayBuffer) || buffer.byteLength !== frame.length) return transferCopy()
  try {
    transfer(buffer)
  } catch {
    // Memory that belongs to the platform cannot be transferred.
    transferCopy()
  }
}
