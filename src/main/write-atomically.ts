import { randomBytes } from 'node:crypto'
import { chmod, open, rename, rm } from 'node:fs/promises'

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
    await rename(temporary, dest)
  } catch (error) {
    await rm(temporary, { force: true }).catch(() => {})
    throw error
  }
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
