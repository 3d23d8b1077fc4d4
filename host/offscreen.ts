/*
 * Receives a page's screencast frames, has a worker decode them and hands the pixels to a paint
 * callback. Each frame overwrites the one before and wakes a single loop, so of the frames that
 * arrive during a round only the last is painted. `start` sets up the worker and the page; `stop`
 * ends the worker, without which the loop paints nothing.
 */
import { once } from 'node:events'
import { setTimeout as sleep } from 'node:timers/promises'
import { Worker } from 'node:worker_threads'
import type * as Electron from 'electron'
import { ignore, type PartOf, strict } from './contract.ts'
import type { Session } from './devtools.ts'
import type { Bitmap } from './png-worker.ts'

type Paint = (area: Electron.Rectangle, image: PartOf<Electron.NativeImage>) => void

function imageOf(bitmap: Bitmap): PartOf<Electron.NativeImage> {
  return strict('nativeImage', {
    isEmpty: () => false,
    getSize: () => ({ width: bitmap.width, height: bitmap.height }),
    toBitmap: () => Buffer.from(bitmap.pixels.slice().buffer),
    resize: ({ width = bitmap.width, height = bitmap.height }: Electron.ResizeOptions) =>
      imageOf(scaled(bitmap, width, height)) as Electron.NativeImage,
  })
}

/** By the nearest pixel: only the first frames of a screencast can come at another size. */
function scaled(from: Bitmap, width: number, height: number): Bitmap {
  const source = new Uint32Array(from.pixels.slice().buffer)
  const target = new Uint32Array(width * height).map((_, at) => {
    // Scaling from 4 to 2 pixels wide, column 1 reads source column 1 * 4 / 2 = 2; rows work the
    // same way.
    const row = Math.floor((Math.floor(at / width) * from.height) / height)
    return source[row * from.width + Math.floor(((at % width) * from.width) / width)] ?? 0
  })
  return { width, height, pixels: new Uint8Array(target.buffer) }
}

/** Turns a page's screencast into Electron's paints: only after a change, at most `fps` a second, the newest first. */
export class OffscreenPainter {
  fps = 60
  readonly #paint: Paint
  #decoder: Worker | undefined
  /** A PNG, in base64. */
  #frame: string | undefined
  #isStale = false
  #isPainting = false

  constructor(paint: Paint) {
    this.#paint = paint
  }

  async start(page: Session, { width, height }: Electron.Size): Promise<void> {
    this.#decoder ??= new Worker(new URL('png-worker.ts', import.meta.url))
    page.on('Page.screencastFrame', ({ data, sessionId }) => {
      // Chromium holds back further frames until earlier ones are acknowledged.
      page.send('Page.screencastFrameAck', { sessionId }).catch(ignore)
      this.#frame = data
      this.repaint()
    })
    await page.send('Emulation.setDeviceMetricsOverride', {
      width,
      height,
      deviceScaleFactor: 1,
      mobile: false,
    })
    await page.send('Page.startScreencast', { format: 'png', maxWidth: width, maxHeight: height })
  }

  repaint(): void {
    this.#isStale = true
    if (!this.#isPainting) void this.#paintWhileStale()
  }

  stop(): void {
    void this.#decoder?.terminate()
    this.#decoder = undefined
  }

  async #paintWhileStale(): Promise<void> {
    this.#isPainting = true
    while (this.#isStale && this.#frame && this.#decoder) {
      // Cleared before the waits below, so that a repaint during them brings another round.
      this.#isStale = false
      // Started before the decoding, so the two overlap: at 60 fps a round takes about 17 ms, or
      // as long as a slower decode.
      const frameTime = sleep(1000 / this.fps)
      this.#decoder.postMessage(this.#frame)
      const [bitmap] = (await once(this.#decoder, 'message')) as [Bitmap]
      // In a turn of its own, so that a throwing callback cannot end the loop with `#isPainting`
      // still set.
      setImmediate(this.#paint, { x: 0, y: 0, width: bitmap.width, height: bitmap.height }, imageOf(bitmap))
      await frameTime
    }
    this.#isPainting = false
  }
}
