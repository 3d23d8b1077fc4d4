/*
 * Keeps one current PIN in memory together with its expiry, failure count and scope. Expiry is
 * looked at when the PIN is read or checked, not by a timer.
 */
import { randomInt } from 'node:crypto'
import { PIN_LENGTH, type RemoteDeviceScope } from '#core/remote/server.ts'
import { safeEqual } from '../security/guards.ts'

export const PIN_TTL_MS = 600_000
export const PIN_MAX_FAILURES = 5

export type PinCheck = 'ok' | 'invalid' | 'expired'

/**
 * The upper bound is exclusive, and padding keeps leading zeros, so each PIN has exactly
 * PIN_LENGTH digits.
 */
export const generatePin = (): string => String(randomInt(10 ** PIN_LENGTH)).padStart(PIN_LENGTH, '0')

/** A PIN pairs one device. It is replaced then, after five wrong guesses, and when it is found expired. */
export class PinManager {
  readonly #now: () => number
  #pin = ''
  #expiresAt = 0
  #failures = 0
  #scope: RemoteDeviceScope = 'control'

  constructor(now: () => number) {
    this.#now = now
    this.rotate()
  }

  get scope(): RemoteDeviceScope {
    return this.#scope
  }

  rotate(scope = this.#scope): void {
    this.#scope = scope
    this.#pin = generatePin()
    this.#expiresAt = this.#now() + PIN_TTL_MS
    this.#failures = 0
  }

  current(): { pin: string; expiresAt: number; scope: RemoteDeviceScope } {
    this.#replaceExpired()
    return { pin: this.#pin, expiresAt: this.#expiresAt, scope: this.#scope }
  }

  verify(candidate: unknown): PinCheck {
    // The guess is not compared with the fresh PIN and does not count as a failure.
    if (this.#replaceExpired()) return 'expired'
    const right = typeof candidate === 'string' && safeEqual(candidate, this.#pin)
    // A right guess skips the count. The fifth wrong one rotates the PIN and still answers
    // 'invalid'.
    if (right || ++this.#failures >= PIN_MAX_FAILURES) this.rotate()
    return right ? 'ok' : 'invalid'
  }

  #replaceExpired(): boolean {
    const expired = this.#now() >= this.#expiresAt
    if (expired) this.rotate()
    return expired
  }
}
