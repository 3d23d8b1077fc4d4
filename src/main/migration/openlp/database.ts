import { DatabaseSync } from 'node:sqlite'

/** The other program may be running and hold a lock. */
const LOCK_WAIT_MS = 2000

export const openReadOnly = (file: string): DatabaseSync =>
  new DatabaseSync(file, { readOnly: true, timeout: LOCK_WAIT_MS })

/** Throws for a file that is missing, locked or damaged. */
export function readDatabase<T>(file: string, read: (db: DatabaseSync) => T): T {
  const db = openReadOnly(file)
  try {
    return read(db)
  } finally {
    db.close()
  }
}

/** Empty when there is no such table. */
export function columnsOf(db: DatabaseSync, table: string): unknown[] {
  const rows = db.prepare('SELECT name FROM pragma_table_info(?)').all(table)
  return rows.map(({ name }) => name)
}

export const hasTables = (db: DatabaseSync, ...tables: string[]): boolean =>
  tables.every((table) => columnsOf(db, table).length > 0)

/** Trimmed. Any cell of a foreign database may hold anything; null and bytes are empty. */
export const cellText = (cell: unknown): string =>
  typeof cell === 'string' || typeof cell === 'number' ? String(cell).trim() : ''
