export interface PumpTimers<Handle = unknown> {
  setInterval(tick: () => void, ms: number): Handle
  clearInterval(handle: Handle): void
}

/** After a longer stall (a sleeping computer) the missed ticks are skipped instead of sent in a burst. */
const MAX_CATCH_UP_MS = 100

/** A plain interval counts whole milliseconds and drifts; here every tick aims at its own place on the clock. */
export const frameClock: PumpTimers<{ timeout?: NodeJS.Timeout }> = {
  setInterval(tick, ms) {
    const handle: { timeout?: NodeJS.Timeout } = {}
    let due = performance.now()
    function schedule(): void {
      const now = performance.now()
      due = (now - due > MAX_CATCH_UP_MS ? now : due) + ms
      handle.timeout = setTimeout(fire, Math.max(0, Math.round(due - now)))
    }
    function fire(): void {
      // First, so that a tick can stop the clock.
      schedule()
      tick()
    }
    schedule()
    return handle
  },
  clearInterval: (handle) => clearTimeout(handle.timeout),
}
