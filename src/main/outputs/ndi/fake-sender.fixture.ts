import type { NdiSender, NdiVideoFrame } from './module.ts'

/** Completes at once, unless `late` is set: then the test settles `inFlight`. */
export class FakeSender implements NdiSender {
  readonly frames: NdiVideoFrame[] = []
  late = false
  inFlight = Promise.withResolvers<void>()
  destroyed = 0

  connections = () => 2

  async video(frame: NdiVideoFrame): Promise<void> {
    this.frames.push(frame)
    this.inFlight = Promise.withResolvers()
    if (this.late) await this.inFlight.promise
  }

  async destroy(): Promise<void> {
    this.destroyed++
  }
}
