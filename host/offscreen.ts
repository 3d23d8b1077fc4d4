import { once } from 'node:events'
import { setTimeout as sleep } from 'node:timers/promises'
import { Worker } from 'node:worker_threads'
import type * as Electron from 'electron'
import { ignore, type PartOf, strict } from './contract.ts'
import type { Session } from './devtools.ts'
import type { Bitmap } from './png-worker.ts'

type Paint = (area: Electron.Rectangle, image: PartOf<Electron.NativeImage>) => void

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
      this.#isStale = false
      const frameTime = sleep(1000 / this.fps)
      this.#decoder.postMessage(this.#frame)
      const [{ width, height, pixels }] = (await once(this.#decoder, 'message')) as [Bitmap]
      const image = {
        isEmpty: () => false,
        getSize: () => ({ width, height }),
        toBitmap: () => Buffer.from(pixels.slice().buffer),
      }
      setImmediate(this.#paint, { x: 0, y: 0, width, height }, strict('nativeImage', image))
      await frameTime
    }
    this.#isPainting = false
  }
}
