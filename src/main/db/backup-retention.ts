import { readdir, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { DAY_MS } from '#core/day.ts'

/** Every other file of the directory is left alone. The number after the time tells equal names apart. */
export const BACKUP_RE = /^orvanta-(\d{4})(\d{2})(\d{2})-(\d{6})(?:-(\d+))?\.sqlite$/

export const BACKUP_KEEP = 24
export const BACKUP_KEEP_DAYS = 14
export const BACKUP_KEEP_WEEKS = 8

interface Copy {
  name: string
  /** Since 1970-01-01. */
  day: number
  time: number
  suffix: number
}

/** Weeks start on Monday; day 0 was a Thursday. */
const weekOf = (day: number): number => Math.floor((day + 3) / 7)

function parseName(name: string): Copy | null {
  const match = BACKUP_RE.exec(name)
  if (!match) return null
  const [, year, month, date, time, suffix = 0] = match
  const day = Date.UTC(Number(year), Number(month) - 1, Number(date)) / DAY_MS
  return { name, day, time: Number(time), suffix: Number(suffix) }
}

const newestFirst = (a: Copy, b: Copy): number => b.day - a.day || b.time - a.time || b.suffix - a.suffix

/** The newest copy of each of the latest `count` periods that have one. */
function newestOfEach(copies: Copy[], periodOf: (copy: Copy) => number, count: number): Copy[] {
  return [...Map.groupBy(copies, periodOf).values()].slice(0, count).flatMap((period) => period.slice(0, 1))
}

/**
 * Answers the names that it chose to remove, and never fails: a copy that stays is chosen again next time.
 * `justMade` always stays, although a clock that was set back makes it look like the oldest.
 */
export async function pruneBackups(
  dir: string,
  keep = BACKUP_KEEP,
  days = BACKUP_KEEP_DAYS,
  weeks = BACKUP_KEEP_WEEKS,
  justMade?: string,
): Promise<string[]> {
  const names = await readdir(dir).catch(() => [])
  const copies = names.flatMap((name) => parseName(name) ?? []).toSorted(newestFirst)
  const surviving = new Set([
    ...copies.slice(0, keep),
    ...newestOfEach(copies, ({ day }) => day, days),
    ...newestOfEach(copies, ({ day }) => weekOf(day), weeks),
  ])
  const removed = copies
    .filter((copy) => !surviving.has(copy) && copy.name !== justMade)
    .map(({ name }) => name)
  await Promise.allSettled(removed.map((name) => rm(join(dir, name))))
  return removed
}
