// Earlier versions kept file paths in slides and themes, where there are media hashes now.
import { isAbsolute } from 'node:path'
import type { Slide } from '#core/slide.ts'
import type { Repository } from '../db/repository.ts'
import { CURRENT_PLAYLIST_ID } from '../db/tables/services.ts'
import { fileSize } from '../support/file-size.ts'
import { mediaKindForExt, normalizeExt } from './file-types.ts'
import { logMediaFailure } from './log.ts'
import type { MediaRegistry } from './registry.ts'

const MIGRATED_KEY = 'mediaRefsMigrated'

/** Gives the very same record back when there is nothing to change. */
type Rewrite<T> = (record: T) => Promise<T>

async function rewriteAll<T>(records: readonly T[], rewrite: Rewrite<T>) {
  const all: T[] = []
  for (const record of records) all.push(await rewrite(record))
  return { all, changed: all.filter((record, index) => record !== records[index]) }
}

/**
 * Answers how many items, songs and themes changed. A path whose file is missing stays, so nothing is dropped silently.
 * `couldNotStore` hears of a file that another attempt may bring in, as when the disk was full.
 */
export async function migrateMediaReferences(
  repo: Repository,
  registry: MediaRegistry,
  couldNotStore?: () => void,
): Promise<number> {
  async function registerPath(path: string): Promise<string | null> {
    if ((await fileSize(path)) === null) return null
    try {
      return (await registry.register(path)).hash
    } catch (error) {
      logMediaFailure('could not migrate', path, error)
      if (mediaKindForExt(normalizeExt(path) ?? '')) couldNotStore?.()
      return null
    }
  }

  const hashes = new Map<string, string | null>()
  async function hashFor(reference: unknown) {
    if (typeof reference !== 'string' || !isAbsolute(reference)) return null
    if (!hashes.has(reference)) hashes.set(reference, await registerPath(reference))
    return hashes.get(reference)
  }

  async function rewriteField<T>(record: T, field: keyof T): Promise<T> {
    // Slides are stored unchecked, so one may be null.
    const hash = await hashFor(record?.[field])
    return hash ? { ...record, [field]: hash } : record
  }

  async function rewriteSlides<T extends { slides: Slide[] }>(record: T): Promise<T> {
    const slides = await rewriteAll(record.slides, (slide) => rewriteField(slide, 'mediaPath'))
    return slides.changed.length > 0 ? { ...record, slides: slides.all } : record
  }

  // An earlier running order that is imported late becomes a saved service.
  let changedItems = 0
  for (const id of [CURRENT_PLAYLIST_ID, ...repo.listSavedServices().map((service) => service.id)]) {
    const items = await rewriteAll(repo.listServiceItems(id), rewriteSlides)
    if (items.changed.length > 0) repo.replaceServiceItems(items.all, id)
    changedItems += items.changed.length
  }
  const songs = await rewriteAll(repo.listSongs(), rewriteSlides)
  for (const song of songs.changed) repo.upsertSong(song)
  const themes = await rewriteAll(repo.listThemes(), (theme) => rewriteField(theme, 'backgroundMedia'))
  if (themes.changed.length > 0) repo.replaceThemes(themes.all)
  return changedItems + songs.changed.length + themes.changed.length
}

/**
 * For start-up; never fails. It looks only at data from earlier versions: a path that is written into a song or a
 * theme later must not get its file copied into the library and served.
 */
export async function migrateMediaReferencesOnce(
  repo: Repository,
  registry: MediaRegistry,
  importedEarlierFiles: boolean,
): Promise<void> {
  try {
    // Cleared first: once the copies have filled the disk, it could not be cleared any more.
    if (importedEarlierFiles) repo.setKv(MIGRATED_KEY, '')
    if (repo.getKv(MIGRATED_KEY)) return
    let complete = true
    const count = await migrateMediaReferences(repo, registry, () => (complete = false))
    if (count > 0) console.log(`[media] migrated ${count} record(s) to the media library`)
    if (complete) repo.setKv(MIGRATED_KEY, new Date().toISOString())
  } catch (error) {
    console.error('[media] reference migration failed', error)
  }
}
