import type { NdiFrameRate } from '#core/outputs/config.ts'
import { frameClock, type PumpTimers } from './frame-clock.ts'
import { FOURCC_BGRA, FOURCC_BGRX, FRAME_FORMAT_PROGRESSIVE, type NdiSender } from './module.ts'
import type { Unpremultiply } from './off-thread.ts'
import { unpremultiplyBgra } from './unpremultiply.ts'

export interface FramePumpOptions {
  width: number
  height: number
  fps: NdiFrameRate
  alpha: boolean
  /** Without it, frames with alpha are converted on the calling thread. */
  unpremultiply?: Unpremultiply
}

const BYTES_PER_PIXEL = 4

/**
 * A page paints only when it changes, but receivers drop a source that falls silent:
 * the pump repeats the newest frame at the frame rate, and an empty one while off air.
 */
export class NdiFramePump {
  sent = 0
  /** Ticks skipped because a send was still in flight. */
  dropped = 0

  readonly #sender: NdiSender
  readonly #options: FramePumpOptions
  readonly #timers: PumpTimers
  readonly #onError: (error: unknown) => void
  readonly #empty: Buffer
  #painted: Buffer
  #showing = false
  #timer: { handle: unknown } | undefined
  #inFlight: Promise<void> | undefined
  #stopping: Promise<void> | undefined
  #converting = false
  #queued: Buffer | undefined
  /** Raised by `blank`, so that a conversion begun before cannot bring its frame back. */
  #generation = 0

  constructor(
    sender: NdiSender,
    options: FramePumpOptions,
    timers: PumpTimers = frameClock,
    onError = (error: unknown) => console.error('[ndi] send failed', error),
  ) {
    this.#sender = sender
    this.#options = options
    this.#timers = timers
    this.#onError = onError
    this.#empty = Buffer.alloc(options.width * options.height * BYTES_PER_PIXEL)
    this.#painted = this.#empty
  }

  get visible(): boolean {
    return this.#showing
  }

  start(): void {
    if (this.#stopping) return
    this.#timer ??= { handle: this.#timers.setInterval(() => this.tick(), 1000 / this.#options.fps) }
  }

  /** Takes the frame over: premultiplied BGRA, in a buffer that nobody writes to again. */
  paint(frame: Buffer, width: number, height: number): void {
    const { alpha, unpremultiply, ...size } = this.#options
    if (width !== size.width || height !== size.height || frame.length !== this.#empty.length) return
    if (alpha && unpremultiply) {
      this.#queued = frame
      if (!this.#converting) void this.#convertQueued(unpremultiply)
    } else {
      this.#painted = alpha ? unpremultiplyBgra(frame) : frame
    }
  }

  show(): void {
    this.#showing = true
  }

  blank(): void {
    this.#showing = false
    this.#painted = this.#empty
    this.#queued = undefined
    this.#generation++
  }

  connections(): number {
    try {
      return this.#stopping ? 0 : this.#sender.connections()
    } catch {
      return 0
    }
  }

  tick(): void {
    if (this.#stopping) return
    if (this.#inFlight) {
      this.dropped++
      return
    }
    this.sent++
    this.#inFlight = this.#send(this.#showing ? this.#painted : this.#empty)
      .catch(this.#onError)
      .finally(() => (this.#inFlight = undefined))
  }

  /** Settles once the source has left the network. */
  stop(): Promise<void> {
    this.#stopping ??= this.#leave()
    return this.#stopping
  }

  async #leave(): Promise<void> {
    if (this.#timer) this.#timers.clearInterval(this.#timer.handle)
    // The module may still be reading that frame.
    await this.#inFlight
    await destroySender(this.#sender)
  }

  async #send(data: Buffer): Promise<void> {
    const { width, height, fps, alpha } = this.#options
    await this.#sender.video({
      xres: width,
      yres: height,
      frameRateN: fps * 1000,
      frameRateD: 1000,
      fourCC: alpha ? FOURCC_BGRA : FOURCC_BGRX,
      pictureAspectRatio: width / height,
      frameFormatType: FRAME_FORMAT_PROGRESSIVE,
      lineStrideBytes: width * BYTES_PER_PIXEL,
      data,
    })
  }

  async #convertQueued(unpremultiply: Unpremultiply): Promise<void> {
    this.#converting = true
    while (this.#queued && !this.#stopping) {
      const frame = this.#queued
      const generation = this.#generation
      this.#queued = undefined
      try {
        const converted = await unpremultiply(frame)
        if (generation === this.#generation) this.#painted = converted
      } catch (error) {
        this.#onError(error)
      }
    }
    this.#converting = false
  }
}

export async function destroySender(sender: NdiSender): Promise<void> {
  try {
    await sender.destroy()
  } catch (error) {
    console.error('[ndi] destroy failed', error)
  }
}
