import type { Locale } from '#core/locale.ts'

/** Numbers and dates as a locale writes them; dates in the system's time zone. */
export interface Formatter {
  number: (value: number, options?: Intl.NumberFormatOptions) => string
  dateTime: (date: Date | number, options?: Intl.DateTimeFormatOptions) => string
}

/** All our locales write these with the same digits, and the system takes 15 ms to find out how they write any. */
const isPlain = (value: number) => Number.isInteger(value) && value >= 0 && value < 1000

export function createFormatter(locale: Locale): Formatter {
  return {
    number: (value, options) =>
      isPlain(value) && !options ? String(value) : value.toLocaleString(locale, options),
    // Unlike Intl.DateTimeFormat this does not throw on an invalid date, which would take the window down.
    dateTime: (date, options) => new Date(date).toLocaleString(locale, options),
  }
}
