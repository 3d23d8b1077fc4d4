import { randomBytes } from 'node:crypto'
import { chmod, open, readdir, rename, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { asRecord, isOneOf } from '#core/parse.ts'

const RENAME_ATTEMPTS = 10
const HELD_BY_ANOTHER = ['EPERM', 'EACCES', 'EBUSY']

/** On Windows a virus scanner or a backup program may hold a new file for a moment. */
export async function renameWhenFree(from: string, to: string): Promise<void> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await rename(from, to)
    } catch (error) {
      const isHeld = process.platform === 'win32' && isOneOf(HELD_BY_ANOTHER, asRecord(error).code)
      if (!isHeld || attempt === RENAME_ATTEMPTS) throw error
      await sleep(50 * attempt)
    }
  }
}

/**
 * Under `dest` there is nothing or the complete file, also after a power cut. `fill` creates the
 * file at the path it is given. The directory must exist; a file already at `dest` is replaced.
 */
export async function writeAtomically(
  dest: string,
  fill: (temporary: string) => Promise<unknown>,
): Promise<void> {
  const temporary = `${dest}.${process.pid}.${Date.now()}.${randomBytes(4).toString('hex')}.tmp`
  try {
    await fill(temporary)
    await flush(temporary)
    await renameWhenFree(temporary, dest)
  } catch (error) {
    await rm(temporary, { force: true }).catch(() => {})
    throw error
  }
}

/**
 * Clears away what a quit or a crash interrupted: every file and folder under `dir` whose name ends in ".tmp".
 * For start-up, before anything writes there. It never fails: the next start tries again.
 */
export async function removeUnfinishedWrites(dir: string): Promise<void> {
  const entries = await readdir(dir, { withFileTypes: true }).catch(() => [])
  // All folders at once: every request waits for this, and a large library has hundreds.
  await Promise.allSettled(
    entries.map(async (entry) => {
      if (entry.name.endsWith('.tmp')) await rm(join(dir, entry.name), { recursive: true, force: true })
      else if (entry.isDirectory()) await removeUnfinishedWrites(join(dir, entry.name))
    }),
  )
}

async function flush(path: string): Promise<void> {
  // Windows flushes only files open for writing, and the copy of a read-only file is read-only too.
  const file = await open(path, 'r+').catch(async () => {
    await chmod(path, 0o644)
    return open(path, 'r+')
  })
  try {
    await file.sync()
  } finally {
    await file.close()
  }
}
