import { norm } from '#core/fold.ts'

/** A shorter name counts only when it is the whole header. */
const MIN_PARTIAL_CHARS = 4

const normalize = (header: string) => norm(header).replace(/[^a-z0-9]/g, '')

function score(header: string, name: string): number {
  if (!header) return 0
  if (header === name) return 3
  if (name.length < MIN_PARTIAL_CHARS) return 0
  if (header.startsWith(name) || name.startsWith(header)) return 2
  return header.includes(name) ? 1 : 0
}

/** The best fits are served first, then the earlier fields, then the columns further left. */
export function mapColumns<Field extends string>(
  headers: readonly string[],
  fields: readonly Field[],
  names: Record<Field, readonly string[]>,
): Record<Field, number | null> {
  const normalized = headers.map(normalize)
  const candidates = fields
    .flatMap((field) =>
      normalized.flatMap((header, column) => {
        const fit = Math.max(...names[field].map((name) => score(header, name)))
        return fit > 0 ? [{ field, column, fit }] : []
      }),
    )
    .toSorted((a, b) => b.fit - a.fit)

  const columns = Object.fromEntries(fields.map((field) => [field, null])) as Record<Field, number | null>
  for (const { field, column } of candidates) {
    if (columns[field] === null && !Object.values(columns).includes(column)) columns[field] = column
  }
  return columns
}
