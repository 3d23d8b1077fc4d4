import { mkdirSync, readdirSync, readFileSync, renameSync, rmSync, watch, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'

export interface Launch {
  argv: string[]
  cwd: string
}

const SQLITE_BUSY = 5

/** Kept from the garbage collector, which would give the lock up. */
let lock: DatabaseSync | undefined

/** SQLite is Node's only way to a file lock of the operating system, which ends with its process however that ends. */
function takeLock(file: string): boolean {
  // The wait covers a predecessor that was killed a moment ago.
  lock = new DatabaseSync(file, { timeout: 200 })
  try {
    lock.exec('PRAGMA journal_mode = OFF; BEGIN IMMEDIATE')
    return true
  } catch (error) {
    if ((error as { errcode?: number }).errcode === SQLITE_BUSY) return false
    throw error
  }
}

/** The first instance watches a folder; a later one leaves its command line there. */
export function claimInstance(directory: string, onLaunch: (launch: Launch) => void): boolean {
  const inbox = join(directory, 'launches')
  mkdirSync(inbox, { recursive: true })

  if (!takeLock(join(directory, 'lock'))) {
    const draft = join(directory, `${process.pid}.json`)
    writeFileSync(draft, JSON.stringify({ argv: process.argv, cwd: process.cwd() } satisfies Launch))
    renameSync(draft, join(inbox, `${process.pid}.json`))
    return false
  }

  const takeLaunches = () =>
    readdirSync(inbox).map((name) => {
      const text = readFileSync(join(inbox, name), 'utf8')
      rmSync(join(inbox, name))
      return JSON.parse(text) as Launch
    })
  // What lies there already was meant for an instance that has ended.
  takeLaunches()
  watch(inbox, () => takeLaunches().forEach(onLaunch))
  return true
}
