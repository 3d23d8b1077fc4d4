// A message travels with its placeholders; every screen fills them in at its own ticks.
import { formatTimeOfDay, timerDisplay } from './display.ts'
import type { Timer } from './timer.ts'

export const CLOCK_TOKEN = '{clock}'
export const CURRENT_TIMER_TOKEN = '{timer}'

/** Means nothing after a restart: timers end with the program. */
export const timerToken = (id: string): string => `{timer:${id}}`

/** Not global: `test` would carry its position over from one text to the next. */
export const MESSAGE_TOKEN_RE = /\{(?:clock|timer(?::([A-Za-z0-9][\w-]{0,127}))?)\}/
const EVERY_TOKEN_RE = new RegExp(MESSAGE_TOKEN_RE, 'g')

const NO_TIMER = '--:--'

export const hasMessageTokens = (text?: string | null): boolean => MESSAGE_TOKEN_RE.test(text ?? '')

export function expandMessageTokens(text: string, timers: readonly Timer[], now: number): string {
  return text.replace(EVERY_TOKEN_RE, (token, timerId?: string) => {
    if (token === CLOCK_TOKEN) return formatTimeOfDay(now)
    const timer = timerId
      ? timers.find(({ id }) => id === timerId)
      : (timers.find(({ running }) => running) ?? timers[0])
    return timer ? timerDisplay(timer, now) : NO_TIMER
  })
}

export const toPortableTimerTokens = (text: string): string =>
  text.replace(EVERY_TOKEN_RE, (token, timerId?: string) => (timerId ? CURRENT_TIMER_TOKEN : token))

export const hasSessionTimerTokens = (text: string): boolean => toPortableTimerTokens(text) !== text
