/*
 * Opens the database in the user data directory, migrates it, fills in what a library needs and
 * returns it together with the media and font stores. The steps build on each other, and an error
 * in opening, preparing or migrating rejects the whole call, while language guessing and single
 * legacy files only leave a warning. Two things go on after the return: the sweep of unfinished
 * files, and the hourly backup timer, which the caller has to stop before closing the database.
 */
import { join } from 'node:path'
import { HOUR_MS } from '#core/day.ts'
import { SAMPLE_SONGS } from '#core/songs/sample-songs.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { backupDatabase } from '../db/backup.ts'
import { openAndMigrate } from '../db/database.ts'
import { addNewBuiltInThemes, prepareLibrary } from '../db/first-run.ts'
import { Repository } from '../db/repository.ts'
import { type GoogleFetch, GoogleFontsClient } from '../fonts/google-client.ts'
import { FontLibrary } from '../fonts/library.ts'
import { migrateMediaReferencesOnce } from '../media/migrate-references.ts'
import { MediaRegistry } from '../media/registry.ts'
import { removeUnfinishedWrites } from '../support/write-atomically.ts'

const BACKUP_INTERVAL_MS = HOUR_MS

export interface Library {
  repo: Repository
  media: MediaRegistry
  fonts: FontLibrary
  /** Until it settles, nothing may be written into the folders of media and fonts. It never fails. */
  swept: Promise<unknown>
  stopHourlyBackups: () => void
  backUp: () => Promise<unknown>
}

/**
 * A failed guess is only logged, because the library is usable without it and must still open.
 */
function guessBibleLanguages(repo: Repository): void {
  try {
    const count = repo.detectBibleLanguages()
    if (count > 0) console.log('[storage] guessed the language of', count, 'Bible(s)')
  } catch (error) {
    console.warn('[storage] Bible language detection failed:', error)
  }
}

/** Opens what lies in the user data directory and brings it up to date. */
export async function openLibrary(userDataDir: string, fetch: GoogleFetch): Promise<Library> {
  const backupDir = join(userDataDir, 'backups')
  const { db, migration } = openAndMigrate(join(userDataDir, 'orvanta.sqlite'), backupDir)
  const repo = new Repository(db)
  const media = new MediaRegistry(join(userDataDir, 'media'), repo)
  const fonts = new FontLibrary(join(userDataDir, 'fonts'), repo, new GoogleFontsClient(fetch))

  const { legacy } = prepareLibrary(repo, userDataDir, migration, {
    songs: SAMPLE_SONGS,
    themes: DEFAULT_THEMES,
  })
  const newThemes = addNewBuiltInThemes(repo, DEFAULT_THEMES)
  if (newThemes.length > 0) console.log('[storage] added built-in themes:', newThemes.join(', '))
  guessBibleLanguages(repo)

  // Without a legacy import both lists are empty, so nothing is logged and the migration below
  // receives `false`.
  const { imported = [], failed = [] } = legacy ?? {}
  if (imported.length > 0) console.log('[storage] imported legacy JSON:', imported.join(', '))
  for (const { file, error } of failed) console.warn('[storage] legacy file not imported:', file, error)
  await migrateMediaReferencesOnce(repo, media, imported.length > 0)
  // Begun only when the reference migration is over, so the two never work in the folders at the
  // same time. It is not awaited, so that large folders do not delay the opening; whoever writes
  // there waits for `swept`.
  const swept = Promise.all([media.root, fonts.root].map(removeUnfinishedWrites))

  const backUp = () => backupDatabase(db, backupDir)
  // The first backup comes one interval after the start. The catch keeps a failed one from
  // becoming an unhandled rejection, and the next is still tried; callers of `backUp` itself get
  // the rejection.
  const backupTimer = setInterval(() => {
    backUp().catch((error: unknown) => console.error('[backup] failed', error))
  }, BACKUP_INTERVAL_MS)
  return { repo, media, fonts, swept, backUp, stopHourlyBackups: () => clearInterval(backupTimer) }
}
