import { clampNumber } from '#core/parse.ts'

const RAMP_STEP_MS = 40

/** Squared, so that half the slider sounds about half as loud. */
export const gainOf = (volume: number, muted = false): number =>
  muted ? 0 : clampNumber(volume, 0, 1, 0) ** 2

/** The loudness that is heard, as a position of the slider. Whatever is asked of it ends the ramp before. */
export class Fader {
  #level = 0
  #timer: ReturnType<typeof setInterval> | undefined
  readonly #setGain: (gain: number) => void

  constructor(setGain: (gain: number) => void) {
    this.#setGain = setGain
  }

  hold(): void {
    clearInterval(this.#timer)
  }

  jump(level: number): void {
    this.hold()
    this.#apply(level)
  }

  /** From the level now heard. It follows the clock, so late ticks make it coarser but not longer. */
  ramp(to: number, ms: number, done?: () => void): void {
    this.hold()
    const from = this.#level
    const start = performance.now()
    this.#timer = setInterval(() => {
      const share = Math.min(1, (performance.now() - start) / ms)
      this.#apply(from + (to - from) * share)
      if (share < 1) return
      this.hold()
      done?.()
    }, RAMP_STEP_MS)
  }

  #apply(level: number): void {
    this.#level = level
    this.#setGain(gainOf(level))
  }
}
