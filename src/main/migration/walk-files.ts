import { opendir } from 'node:fs/promises'
import { join } from 'node:path'
import { MIGRATION_LIMITS } from './limits.ts'

/** Entries read at a time: a whole large folder in one piece would hold up the show. */
const SLICE = 256

/** In no particular order, without hidden files and links. What cannot be listed is empty. */
export async function walkFiles(dir: string, accept: (name: string) => boolean): Promise<string[]> {
  const found: string[] = []

  async function walk(folder: string, level: number): Promise<void> {
    try {
      for await (const entry of await opendir(folder, { bufferSize: SLICE })) {
        if (found.length >= MIGRATION_LIMITS.maxWalk) return
        if (entry.name.startsWith('.')) continue
        const path = join(folder, entry.name)
        if (entry.isDirectory() && level < MIGRATION_LIMITS.maxDepth) await walk(path, level + 1)
        else if (entry.isFile() && accept(entry.name)) found.push(path)
      }
    } catch {
      // The other folders are still worth having.
    }
  }

  await walk(dir, 0)
  return found
}
