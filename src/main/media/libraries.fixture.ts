/*
 * Sets up a media registry and a font library that share one test database and keep their files in
 * sibling folders. Files made with `pick` go to a separate temporary folder, so a test can tell
 * the user's source from the stored copy. `filesUnder` then shows what really lies on the disk,
 * whatever the records say.
 */
import { existsSync, readdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { openTestLibrary } from '../db/library.fixture.ts'
import { googleService, type Answers } from '../fonts/google-service.fixture.ts'
import { FontLibrary } from '../fonts/library.ts'
import { temporaryDirectory } from '../support/temporary-directory.fixture.ts'
import { MediaRegistry } from './registry.ts'

/**
 * Eleven bytes that pass for a PNG where only the start of the data is checked.
 */
export const PNG = Buffer.from('89504e470d0a1a0a010203', 'hex')

/** Empty media and font libraries on a real database. */
export function openLibraries(answers?: Answers) {
  const { dir, db, repo } = openTestLibrary()
  const desktop = temporaryDirectory()
  const { client, requests } = googleService(answers)
  return {
    db,
    repo,
    requests,
    media: new MediaRegistry(join(dir, 'media'), repo),
    fonts: new FontLibrary(join(dir, 'fonts'), repo, client),
    /** Makes a file of the user's own and answers its path. */
    pick: (name: string, content: string | Uint8Array) => {
      writeFileSync(join(desktop, name), content)
      return join(desktop, name)
    },
  }
}

export function filesUnder(root: string): string[] {
  // A root that was never created counts as empty, where `readdirSync` would throw.
  const entries = existsSync(root) ? readdirSync(root, { recursive: true, withFileTypes: true }) : []
  return entries.filter((entry) => entry.isFile()).map((entry) => join(entry.parentPath, entry.name))
}
