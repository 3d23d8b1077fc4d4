const SWEEP_ABOVE_KEYS = 10_000
/** A sweep walks every key, and a flood from forged addresses brings a new key with each packet. */
const SWEEP_INTERVAL_MS = 1000

/** A budget for each key in a fixed window that begins with the key's first request. */
export class RateLimiter {
  readonly #limit: number
  readonly #windowMs: number
  readonly #now: () => number
  readonly #windows = new Map<string, { count: number; resetAt: number }>()
  #sweptAt = -Infinity

  constructor(limit: number, windowMs: number, now: () => number) {
    this.#limit = limit
    this.#windowMs = windowMs
    this.#now = now
  }

  /** Counts one request, and answers whether it is within the budget. */
  hit(key: string): boolean {
    const now = this.#now()
    let window = this.#windows.get(key)
    if (!window || now >= window.resetAt) {
      window = { count: 0, resetAt: now + this.#windowMs }
      this.#windows.set(key, window)
      this.#sweep(now)
    }
    return ++window.count <= this.#limit
  }

  #sweep(now: number): void {
    if (this.#windows.size <= SWEEP_ABOVE_KEYS || now - this.#sweptAt < SWEEP_INTERVAL_MS) return
    this.#sweptAt = now
    for (const [key, { resetAt }] of this.#windows) if (now >= resetAt) this.#windows.delete(key)
  }
}
