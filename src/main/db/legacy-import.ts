// Releases before the database kept the library as JSON files in the user data directory.
// A file is moved aside only after its content was committed; every other file stays as it is.
import { existsSync, readdirSync, readFileSync, renameSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { asRecord } from '#core/parse.ts'
import { messageOf } from '../support/message-of.ts'
import { now } from './cells.ts'
import { BIBLE_INDEX_FILE, bibleIdOf, FIXED_FILES, storeLegacyFile } from './legacy-content.ts'
import type { Repository } from './repository.ts'
import { transaction } from './sql.ts'

export interface LegacyImportResult {
  hadLegacy: boolean
  /** The files that this call moved aside. */
  imported: string[]
  /** The files left in place. */
  failed: { file: string; error: string }[]
}

/** Marks a committed file, which is never imported again even when moving it aside failed. */
const IMPORTED_KEY = 'legacyImported:'

/** The repository turns every value into one that its column accepts, so content cannot cause these. */
const isDatabaseFailure = (error: unknown): boolean => asRecord(error).code === 'ERR_SQLITE_ERROR'

function bibleFiles(dir: string): string[] {
  try {
    return readdirSync(dir).filter(bibleIdOf)
  } catch {
    return []
  }
}

const legacyFiles = (dir: string): string[] =>
  [...FIXED_FILES, ...bibleFiles(dir)].filter((file) => existsSync(join(dir, file)))

export const hasLegacyData = (dir: string): boolean => legacyFiles(dir).length > 0

function readJson(path: string): unknown {
  // Reading a pipe would never end.
  if (!statSync(path).isFile()) throw new Error('not a regular file')
  return JSON.parse(readFileSync(path, 'utf8'))
}

function moveAside(path: string): void {
  renameSync(path, existsSync(`${path}.bak`) ? `${path}.${Date.now()}.bak` : `${path}.bak`)
}

/** A file whose content fails is rolled back alone; a failure of the database rolls back all and is thrown. */
export function importLegacyJson(dir: string, repo: Repository): LegacyImportResult {
  const files = legacyFiles(dir)
  const result: LegacyImportResult = { hadLegacy: files.length > 0, imported: [], failed: [] }
  if (!result.hadLegacy) return result

  const attempt = (file: string, work: () => void, prefix = '') => {
    try {
      work()
    } catch (error) {
      if (isDatabaseFailure(error)) throw error
      result.failed.push({ file, error: prefix + messageOf(error) })
    }
  }

  const committed: string[] = []
  const contents = new Map<string, unknown>()
  for (const file of files) {
    if (repo.getKv(IMPORTED_KEY + file) === null)
      attempt(file, () => contents.set(file, readJson(join(dir, file))))
    else committed.push(file)
  }

  // The index names the Bibles, so it is done only after them.
  const bibleIndex = contents.get(BIBLE_INDEX_FILE)
  const indexLast = [...contents].toSorted(
    ([a], [b]) => Number(a === BIBLE_INDEX_FILE) - Number(b === BIBLE_INDEX_FILE),
  )
  const unexpected: string[] = []
  const time = now()
  transaction(repo.db, () => {
    for (const [file, content] of indexLast) {
      attempt(file, () => {
        if (transaction(repo.db, () => storeLegacyFile(repo, file, content, bibleIndex))) {
          repo.setKv(IMPORTED_KEY + file, time)
          committed.push(file)
        } else {
          unexpected.push(file)
        }
      })
    }
  })

  // A commit alone is not flushed: after a power cut the files could be gone and their content too.
  if (committed.length > 0) repo.db.exec('PRAGMA wal_checkpoint')
  for (const file of committed) {
    const move = () => {
      moveAside(join(dir, file))
      result.imported.push(file)
    }
    attempt(file, move, 'imported but not renamed: ')
  }
  for (const file of unexpected) result.failed.push({ file, error: 'unexpected content, left in place' })
  return result
}
