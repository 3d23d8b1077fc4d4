/*
 * Checks the first and last day of four periods, across the turn of the year and in a leap
 * February.
 */
import { expect, test } from 'vitest'
import { usageRange } from './usage-range.ts'

test.each([
  ['month', '2026-01-15', '2026-01-01', '2026-01-15'],
  ['lastMonth', '2026-01-15', '2025-12-01', '2025-12-31'],
  ['lastMonth', '2028-03-31', '2028-02-01', '2028-02-29'],
  ['quarter', '2026-01-15', '2025-11-01', '2026-01-15'],
  ['year', '2026-03-31', '2026-01-01', '2026-03-31'],
] as const)('the period %s on %s', (period, today, from, to) => {
  // Late in the local evening, when the date in UTC can already be the next day.
  expect(usageRange(period, new Date(`${today}T23:30`))).toEqual([from, to])
})
