import { clamp } from './numbers.ts'

// What every parser is built from. Lengths count UTF-16 code units, as the pages do.

export type UnknownRecord = Record<string, unknown>

/** A record or a list. */
export const isObject = (value: unknown): value is UnknownRecord =>
  typeof value === 'object' && value !== null

/** A list counts as a record here; everything else that is no object reads as empty. */
export const asRecord = (value: unknown): UnknownRecord => (isObject(value) ? value : {})

export function isPlainRecord(value: unknown): value is UnknownRecord {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

/** Null for a text that is no JSON. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return null
  }
}

export const isList = (value: unknown): value is unknown[] => Array.isArray(value)

export const asList = (value: unknown): unknown[] => (isList(value) ? value : [])

export const isFiniteNumber = (value: unknown): value is number => Number.isFinite(value)

export function isIntegerIn(value: unknown, min: number, max: number): value is number {
  return isFiniteNumber(value) && Number.isInteger(value) && value >= min && value <= max
}

export function clampNumber(value: unknown, min: number, max: number, fallback: number): number {
  return isFiniteNumber(value) ? clamp(value, min, max) : fallback
}

export function isOneOf<const T>(values: readonly T[], value: unknown): value is T {
  return values.includes(value as T)
}

export function oneOf<const T>(values: readonly T[], value: unknown, fallback: NoInfer<T>): T {
  return isOneOf(values, value) ? value : fallback
}

export const matches = (pattern: RegExp, value: unknown): value is string =>
  typeof value === 'string' && pattern.test(value)

/** The first `max` units of a text; empty for anything else. */
export const cutText = (value: unknown, max: number): string =>
  typeof value === 'string' ? value.slice(0, max) : ''

/** Trimmed first, then cut. */
export const trimmedText = (value: unknown, max: number): string =>
  typeof value === 'string' ? value.trim().slice(0, max) : ''

/** Cut but not trimmed, and only when it holds more than white space. */
export const nonBlankText = (value: unknown, max: number): string | undefined =>
  typeof value === 'string' && value.trim() ? value.slice(0, max) : undefined

export const optionalBoolean = (value: unknown): boolean | undefined =>
  typeof value === 'boolean' ? value : undefined

type Compact<T> = { [K in keyof T as undefined extends T[K] ? never : K]: T[K] } & {
  [K in keyof T as undefined extends T[K] ? K : never]?: Exclude<T[K], undefined>
}

/** Leaves out the fields without a value, so that a record compares and travels as it is stored. */
export function compact<const T extends object>(record: T): Compact<T> {
  const kept: UnknownRecord = {}
  for (const key in record) if (record[key] !== undefined) kept[key] = record[key]
  return kept as Compact<T>
}

/** The first `max` entries that parse; of a repeated id the first one wins. */
export function parseUniqueList<T extends { id: string }>(
  raw: unknown,
  parse: (entry: unknown) => T | null,
  max: number,
): T[] {
  const byId = new Map<string, T>()
  for (const entry of asList(raw)) {
    if (byId.size >= max) break
    const record = parse(entry)
    if (record && !byId.has(record.id)) byId.set(record.id, record)
  }
  return [...byId.values()]
}
