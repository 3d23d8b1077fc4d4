import type { Locale } from '#core/locale.ts'

/** Numbers and dates as a locale writes them; dates in the system's time zone. */
export interface Formatter {
  number: (value: number, options?: Intl.NumberFormatOptions) => string
  dateTime: (date: Date | number, options?: Intl.DateTimeFormatOptions) => string
}

export function createFormatter(locale: Locale): Formatter {
  return {
    number: (value, options) => value.toLocaleString(locale, options),
    // Unlike Intl.DateTimeFormat this does not throw on an invalid date, which would take the window down.
    dateTime: (date, options) => new Date(date).toLocaleString(locale, options),
  }
}
