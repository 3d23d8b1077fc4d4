import { existsSync, mkdirSync, readdirSync, renameSync, rmSync } from 'node:fs'
import { open, rename } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { backup, DatabaseSync } from 'node:sqlite'
import { localDay, twoDigits } from '#core/day.ts'
import { KeyedQueue } from '../support/keyed-queue.ts'
import { writeAtomically } from '../support/write-atomically.ts'
import { BACKUP_KEEP, BACKUP_KEEP_DAYS, BACKUP_KEEP_WEEKS, pruneBackups } from './backup-retention.ts'
import { findDamage } from './find-damage.ts'

/** A copy that never got its name, or the journal of one. */
const PARTIAL_RE = /^(?:orvanta|pre-migration-v\d+)-[\d-]+\.sqlite\.(?:\w+\.)*tmp(?:-journal|-wal|-shm)?$/

/** Outside retention, so it pushes no good copy out. The latest is kept: most of a damaged library can be read. */
const DAMAGED_COPY = 'orvanta-damaged.sqlite'

/** One step reads one snapshot; in several steps the copy would start over after every save. */
const ALL_PAGES = 2 ** 31 - 1

/** The write and read versions in a database's header: 2 is WAL, 1 the rollback journal. */
const JOURNAL_VERSIONS = { offset: 18, rollback: Uint8Array.of(1, 1) }

/** "YYYYMMDD-HHMMSS" in local time. */
export function stamp(time = new Date()): string {
  const clock = [time.getHours(), time.getMinutes(), time.getSeconds()].map(twoDigits).join('')
  return `${localDay(time).replaceAll('-', '')}-${clock}`
}

/** Local time repeats an hour when summer time ends, so a name can be taken. */
function freeBackupPath(dir: string, prefix: string): string {
  const base = join(dir, `${prefix}-${stamp()}`)
  let path = `${base}.sqlite`
  for (let suffix = 1; existsSync(path); suffix++) path = `${base}-${suffix}.sqlite`
  return path
}

function removePartialCopies(dir: string): void {
  try {
    for (const name of readdirSync(dir)) if (PARTIAL_RE.test(name)) rmSync(join(dir, name))
  } catch {
    // They only take up room, and the next copy tries again.
  }
}

function intoDirectory(dir: string, prefix: string): string {
  mkdirSync(dir, { recursive: true })
  removePartialCopies(dir)
  return freeBackupPath(dir, prefix)
}

/** Retention never removes these copies. */
export function backupBeforeMigration(db: DatabaseSync, dir: string, fromVersion: number): string {
  const path = intoDirectory(dir, `pre-migration-v${fromVersion}`)
  try {
    // SQLite flushes this copy itself and leaves it without WAL.
    db.prepare('VACUUM INTO ?').run(`${path}.tmp`)
    renameSync(`${path}.tmp`, path)
    return path
  } finally {
    removePartialCopies(dir)
  }
}

/**
 * The copy runs on a pool thread and locks its source connection until the last page is on disk.
 * Over the program's own connection every query of the show would wait for that, so it gets one of its own.
 */
async function copyDatabase(file: string, dest: string): Promise<void> {
  const reader = new DatabaseSync(file, { readOnly: true, timeout: 5000 })
  try {
    await backup(reader, dest, { rate: ALL_PAGES })
  } finally {
    reader.close()
  }
}

/** So that the copy opens without companion files. The pragma for this would flush on the main thread. */
async function leaveWalMode(file: string): Promise<void> {
  const { offset, rollback } = JOURNAL_VERSIONS
  const handle = await open(file, 'r+')
  try {
    await handle.write(rollback, 0, rollback.length, offset)
  } finally {
    await handle.close()
  }
}

async function takeBackup(db: DatabaseSync, dir: string, keep: number): Promise<string> {
  const file = db.location()
  if (!file) throw new Error('The library has no file to copy')
  const path = intoDirectory(dir, 'orvanta')
  await writeAtomically(path, async (partial) => {
    await copyDatabase(file, partial)
    await leaveWalMode(partial)
    const damage = await findDamage(partial)
    if (!damage) return
    await rename(partial, join(dir, DAMAGED_COPY))
    throw new Error(`The library is damaged: ${damage}`)
  })
  await pruneBackups(dir, keep, BACKUP_KEEP_DAYS, BACKUP_KEEP_WEEKS, basename(path))
  return path
}

const copies = new KeyedQueue()

/**
 * Copies the library as it is when the copy starts, prunes `dir` and answers the copy's path.
 * Copies take turns: once the final one has settled, no hourly one is still running.
 */
export function backupDatabase(db: DatabaseSync, dir: string, keep = BACKUP_KEEP): Promise<string> {
  return copies.run('library', () => takeBackup(db, dir, keep))
}
