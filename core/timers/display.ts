import { HOUR_MS, twoDigits } from '../day.ts'
import { matches } from '../parse.ts'
import { TARGET_TIME_RE, type Timer, timerElapsedMs, type TimerMode } from './timer.ts'

/** The nearest occurrence of a local time of day, which may have passed. */
export function toTimeTargetMs(targetTime: string | null, now: number): number | null {
  if (!matches(TARGET_TIME_RE, targetTime)) return null
  const [hour, minute] = targetTime.split(':').map(Number)
  const today = new Date(now)
  // By the calendar, because a day with a daylight-saving change is not 24 hours long.
  const inDays = (days: number) =>
    new Date(today.getFullYear(), today.getMonth(), today.getDate() + days, hour, minute).getTime()
  const target = inDays(0)
  return Math.abs(target - now) > 12 * HOUR_MS ? inDays(-Math.sign(target - now)) : target
}

/** Negative once past; null for a count-up. */
export function timerRemainingMs(timer: Timer, now: number): number | null {
  switch (timer.mode) {
    case 'countdown':
      return timer.durationMs - timerElapsedMs(timer, now)
    case 'toTime':
      return (toTimeTargetMs(timer.targetTime, now) ?? now) - now
    case 'countup':
      return null
  }
}

export const timerValueMs = (timer: Timer, now: number): number =>
  timerRemainingMs(timer, now) ?? timerElapsedMs(timer, now)

/** Not before the display has a minus sign. */
export const isTimerOverrun = (timer: Timer, now: number): boolean =>
  (timerRemainingMs(timer, now) ?? 0) <= -1000

/** A countdown shows 0:00 only when the time is up, and for one whole second. */
export function timerSeconds(ms: number, mode: TimerMode): number {
  // Adding 0 turns the -0 of the first second past zero into 0.
  return mode === 'countup' ? Math.floor(Math.max(0, ms) / 1000) : Math.ceil(ms / 1000) + 0
}

/** "m:ss", or "h:mm:ss" from an hour. */
export function formatTimerSeconds(seconds: number): string {
  const whole = Math.floor(Math.abs(seconds))
  const hours = Math.floor(whole / 3600)
  const minutes = Math.floor(whole / 60) % 60
  const lead = hours > 0 ? `${hours}:${twoDigits(minutes)}` : minutes
  return `${seconds < 0 ? '-' : ''}${lead}:${twoDigits(whole % 60)}`
}

export const timerDisplay = (timer: Timer, now: number): string =>
  formatTimerSeconds(timerSeconds(timerValueMs(timer, now), timer.mode))

/** Local "HH:mm" or "HH:mm:ss". */
export function formatTimeOfDay(epochMs: number, withSeconds = false): string {
  const date = new Date(epochMs)
  const time = `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`
  return withSeconds ? `${time}:${twoDigits(date.getSeconds())}` : time
}
