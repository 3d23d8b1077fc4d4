// Tables whose rows have a `position`. Table and column names come from this program only, never from a record.
import { assertId } from '../../security/guards.ts'
import { parseJson } from '../cells.ts'
import type { Cell, Sql } from '../sql.ts'

export function nextPosition(sql: Sql, table: 'songs' | 'decks'): number {
  return sql.number(`SELECT COALESCE(MAX(position) + 1, 0) FROM ${table}`)
}

/** The records of a table that stores them whole, unchecked; null for a damaged one. */
export function storedRecords(sql: Sql, table: 'themes' | 'macros' | 'props' | 'decks'): unknown[] {
  return sql
    .all<{ data_json: string }>(`SELECT data_json FROM ${table} ORDER BY position`)
    .map((row) => parseJson<unknown>(row.data_json, null))
}

interface ListTable<T> {
  table: string
  /** For the message that refuses an id. */
  idLabel: string
  /** Every column but `id` and `position`. */
  row: (record: T) => Record<string, Cell>
  /** Without it a repeated id fails the whole replacement. */
  laterIdWins?: true
}

/** The whole list or, when one record is refused, none of it. */
export function replaceList<T extends { id: string }>(
  sql: Sql,
  records: readonly T[],
  { table, idLabel, row, laterIdWins }: ListTable<T>,
): void {
  sql.transaction(() => {
    sql.run(`DELETE FROM ${table}`)
    for (const [position, record] of records.entries()) {
      const cells = { id: assertId(record.id, idLabel), position, ...row(record) }
      const columns = Object.keys(cells)
      const slots = columns.map(() => '?')
      sql.run(
        `${laterIdWins ? 'REPLACE' : 'INSERT'} INTO ${table} (${columns.join()}) VALUES (${slots.join()})`,
        ...Object.values(cells),
      )
    }
  })
}
