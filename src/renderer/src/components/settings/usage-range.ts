/*
 * Turns a named reporting period into its first and last day, counted back from today in local
 * time.
 */
import { localDay } from '#core/day.ts'

export const USAGE_PERIODS = ['month', 'lastMonth', 'quarter', 'year'] as const
export type UsagePeriod = (typeof USAGE_PERIODS)[number]

/** The first and the last day, both included. */
export function usageRange(period: UsagePeriod, today = new Date()): [from: string, to: string] {
  // Months count from 0, and Date carries what lies outside a year. On 15 January 2025 the last
  // month runs from month -1, day 1, which is 1 December 2024, to month 0, day 0, which is 31
  // December.
  const month = today.getMonth()
  const day = (inMonth: number, date: number) => localDay(new Date(today.getFullYear(), inMonth, date))
  // A quarter is this month and the two before it, not a calendar quarter: in May it starts on 1
  // March.
  const firstMonth = { month, lastMonth: month - 1, quarter: month - 2, year: 0 }[period]
  return [day(firstMonth, 1), period === 'lastMonth' ? day(month, 0) : localDay(today)]
}
