// How values go into columns and come out of them.

export const now = (): string => new Date().toISOString()

/** A damaged cell reads as `fallback`; the shape of a readable one is not checked. */
export function parseJson<T>(raw: string | null | undefined, fallback: T): T {
  if (raw === null || raw === undefined) return fallback
  try {
    return JSON.parse(raw) as T
  } catch {
    return fallback
  }
}

/** For a TEXT column: SQLite would store the number 17 as "17.0", and cannot bind a record at all. */
export function asText(value: unknown): string {
  if (typeof value === 'string') return value
  return typeof value === 'number' || typeof value === 'boolean' ? String(value) : ''
}

/** NULL and the empty text both mean that a record has no such field. */
export const present = (cell: string | null): string | undefined => cell || undefined

/** Cut to `max`; whatever is no text is NULL, and an empty text stays one. */
export const textCell = (value: unknown, max: number): string | null =>
  typeof value === 'string' ? value.slice(0, max) : null
