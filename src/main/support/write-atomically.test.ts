/*
 * Checks writeAtomically in a real temporary directory, looking from outside at three things: what
 * stands under the final name while a write runs, whether the sync comes before the rename, and
 * what remains after a failure.
 */
import { existsSync, mkdirSync, readdirSync, readFileSync } from 'node:fs'
import { type FileHandle, open, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, onTestFinished, test, vi } from 'vitest'
import { temporaryDirectory } from './temporary-directory.fixture.ts'
import { writeAtomically } from './write-atomically.ts'

test('writes of the same moment keep apart, and the name appears only with the whole file', async () => {
  const dir = temporaryDirectory()
  const dest = join(dir, 'a.png')
  const seen: boolean[] = []
  const write = () =>
    writeAtomically(dest, async (temporary) => {
      // Each fill is called before its writer's first await, so all three look before any rename;
      // `wx` then rejects if two writers share a temporary path.
      seen.push(existsSync(dest))
      await writeFile(temporary, 'whole', { flag: 'wx', mode: 0o444 })
    })
  await Promise.all([write(), write(), write()])
  expect(seen).toEqual([false, false, false])
  expect(readdirSync(dir)).toEqual(['a.png'])
  expect(readFileSync(dest, 'utf8')).toBe('whole')
})

test('a file gets its name only once it is on the disk', async () => {
  const dest = join(temporaryDirectory(), 'a.png')
  // Opened only to reach the prototype that file handles share, where `sync` can be replaced for
  // the handle that flush opens.
  const handle = await open(import.meta.filename)
  await handle.close()
  const namedWhenSynced: boolean[] = []
  const sync = vi.spyOn(Object.getPrototypeOf(handle) as FileHandle, 'sync').mockImplementation(async () => {
    await new Promise(setImmediate)
    namedWhenSynced.push(existsSync(dest))
  })
  onTestFinished(() => sync.mockRestore())
  await writeAtomically(dest, (temporary) => writeFile(temporary, 'whole'))
  expect(namedWhenSynced).toEqual([false])
})

test('a failed fill or rename leaves nothing behind', async () => {
  const dir = temporaryDirectory()
  const half = writeAtomically(join(dir, 'a.png'), async (temporary) => {
    await writeFile(temporary, 'ha')
    throw new Error('disk full')
  })
  await expect(half).rejects.toThrow('disk full')

  // A file cannot be renamed onto a directory, so this write fails after its fill has succeeded.
  mkdirSync(join(dir, 'taken'))
  const blocked = writeAtomically(join(dir, 'taken'), (temporary) => writeFile(temporary, 'whole'))
  await expect(blocked).rejects.toThrow('rename')
  expect(readdirSync(dir)).toEqual(['taken'])
})
