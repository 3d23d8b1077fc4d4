import { accessSync, constants, existsSync, mkdirSync } from 'node:fs'
import { dirname } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { backupBeforeMigration } from './backup.ts'
import { MIGRATIONS, SCHEMA_VERSION } from './migrations.ts'
import { transaction } from './sql.ts'

export interface SchemaMigrationResult {
  /** 0 for a new library. */
  from: number
  to: number
}

const CONNECTION_SETTINGS = `
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = NORMAL;
  PRAGMA foreign_keys = ON;
  PRAGMA busy_timeout = 5000;`

const schemaVersion = (db: DatabaseSync): number =>
  Number(db.prepare('PRAGMA user_version').get()?.user_version)

function closeOnFailure<T>(db: DatabaseSync, work: () => T): T {
  try {
    return work()
  } catch (error) {
    db.close()
    throw error
  }
}

/** SQLite opens a read-only file without a word, and leaves read-only companions that outlast the cure. */
function assertWritable(file: string): void {
  for (const path of [file, `${file}-wal`, `${file}-shm`])
    if (existsSync(path)) accessSync(path, constants.W_OK)
}

export function openDatabase(file: string): DatabaseSync {
  mkdirSync(dirname(file), { recursive: true })
  assertWritable(file)
  const db = new DatabaseSync(file)
  closeOnFailure(db, () => db.exec(CONNECTION_SETTINGS))
  return db
}

/** Each version commits together with its script, so an interrupted upgrade goes on where it stopped. */
export function migrate(db: DatabaseSync): SchemaMigrationResult {
  const from = schemaVersion(db)
  if (from > SCHEMA_VERSION) {
    throw new Error(`Database schema v${from} is newer than this app (v${SCHEMA_VERSION}). Update the app.`)
  }
  for (const [index, script] of MIGRATIONS.entries()) {
    if (index >= from) transaction(db, () => db.exec(`${script} PRAGMA user_version = ${index + 1};`))
  }
  return { from, to: SCHEMA_VERSION }
}

/** Copies an older library to `backupDir` before upgrading it. The caller closes the connection. */
export function openAndMigrate(
  file: string,
  backupDir?: string,
): { db: DatabaseSync; migration: SchemaMigrationResult } {
  const db = openDatabase(file)
  return closeOnFailure(db, () => {
    const from = schemaVersion(db)
    if (backupDir && from > 0 && from < SCHEMA_VERSION) backupBeforeMigration(db, backupDir, from)
    return { db, migration: migrate(db) }
  })
}
