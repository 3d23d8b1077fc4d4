import { matches } from './parse.ts'

export const MINUTE_MS = 60_000
export const HOUR_MS = 60 * MINUTE_MS
export const DAY_MS = 24 * HOUR_MS

/** "HH:mm" on the 24-hour clock. */
export const TIME_OF_DAY_RE = /^(?:[01]\d|2[0-3]):[0-5]\d$/

export const twoDigits = (value: number): string => String(value).padStart(2, '0')

/** "YYYY-MM-DD" in the local time zone. */
export function localDay(date = new Date()): string {
  return `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`
}

/** Checks the shape only, not the calendar. */
export const isDay = (value: unknown): value is string => matches(/^\d{4}-\d{2}-\d{2}$/, value)
