/*
 * Finds the libraries of other programs and lists what each could contribute, without importing
 * it. detectSources takes the candidate folders one after another, and inspectLocation passes each
 * existing one to the inspector for its app. An inspector returns just the fields that apply to
 * it, and empty defaults fill the rest. Folders that are missing, cannot be examined or have
 * nothing to count are left out.
 */
import { stat } from 'node:fs/promises'
import { join } from 'node:path'
import type { MigrationApp, MigrationPart } from '#core/library/migration.ts'
import { fileExtension } from '#song-formats/clean.ts'
import { normalizeExt } from '../media/file-types.ts'
import { fileSize } from '../support/file-size.ts'
import { candidateLocations, type SourceLocation, type UserFolders } from './locations.ts'
import type { ReadOpenLp } from './openlp/job.ts'
import { walkFiles } from './walk-files.ts'

export interface MigrationEnv extends UserFolders {
  readOpenLp: ReadOpenLp
  /**
   * Optional; when it is absent or rejects, the reader gets null for the settings and the scan
   * goes on.
   */
  readOpenLpSettings?: () => Promise<string | null>
}

/** What a library offers, found without importing anything. */
export interface SourceContent extends SourceLocation {
  /**
   * Null when the file does not exist. A database that exists but cannot be read keeps its path
   * here, with a song count of 0.
   */
  songsDb: string | null
  /**
   * Songs in the database for OpenLP, but files for the other programs, so a file counts once
   * whatever it holds.
   */
  songCount: number
  songFiles: string[]
  bibleDbs: string[]
  bibleFiles: string[]
  mediaFiles: { path: string; size: number }[]
  /** Databases that were locked or damaged, and so are in none of the counts. */
  unreadable: { songs: number; bibles: number }
}

const isMediaName = (name: string) => normalizeExt(name) !== null

const withExtension =
  (...extensions: string[]) =>
  (name: string) =>
    extensions.includes(fileExtension(name))

/**
 * Drops repeated paths, names that are not media and files whose size cannot be had, so a stale
 * entry in a database is not counted.
 */
async function existingMedia(paths: string[]): Promise<SourceContent['mediaFiles']> {
  const files = []
  for (const path of new Set(paths)) {
    const size = isMediaName(path) ? await fileSize(path) : null
    if (size !== null) files.push({ path, size })
  }
  return files
}

type Inspector = (dir: string, env: MigrationEnv) => Promise<Partial<SourceContent>>

const INSPECTORS: Record<MigrationApp, Inspector> = {
  async openlp(dataDir, env) {
    const songsFile = join(dataDir, 'songs', 'songs.sqlite')
    const songsDb = (await fileSize(songsFile)) === null ? null : songsFile
    const mayBeBible = (name: string) =>
      fileExtension(name) === 'sqlite' && name !== 'alternative_book_names.sqlite'
    const { songCount, bibleDbs, unreadableBibles, mediaPaths } = await env.readOpenLp({
      kind: 'stock',
      dataDir,
      songsDb,
      bibleDbs: await walkFiles(join(dataDir, 'bibles'), mayBeBible),
      settings: (await env.readOpenLpSettings?.().catch(() => null)) ?? null,
    })
    return {
      songsDb,
      songCount: songCount ?? 0,
      bibleDbs,
      mediaFiles: await existingMedia(mediaPaths),
      unreadable: { songs: songCount === null ? 1 : 0, bibles: unreadableBibles },
    }
  },
  // Its songs and Bibles mostly have no extension.
  opensong: async (dir) => ({
    songFiles: await walkFiles(join(dir, 'Songs'), (name) => !isMediaName(name)),
    bibleFiles: await walkFiles(
      join(dir, 'Scripture'),
      (name) => !isMediaName(name) && !withExtension('zip', 'pdf')(name),
    ),
    mediaFiles: await existingMedia(await walkFiles(join(dir, 'Backgrounds'), isMediaName)),
  }),
  // Walks the whole folder, so the extension alone decides what is a song.
  propresenter: async (dir) => ({ songFiles: await walkFiles(dir, withExtension('pro4', 'pro5', 'pro6')) }),
  songbeamer: async (dir) => ({ songFiles: await walkFiles(dir, withExtension('sng')) }),
}

export const countsOf = (content: SourceContent): Record<MigrationPart, number> => ({
  songs: content.songCount,
  bibles: content.bibleDbs.length + content.bibleFiles.length,
  media: content.mediaFiles.length,
})

/** Null when there is nothing to import. Rejects when the folder cannot be examined. */
async function inspectLocation(location: SourceLocation, env: MigrationEnv): Promise<SourceContent | null> {
  if (!(await stat(location.dir)).isDirectory()) return null
  const found = await INSPECTORS[location.app](location.dir, env)
  // The spread of found must come last to replace the defaults. OpenLP thereby keeps its own
  // songCount, since it returns no songFiles and the default would be 0.
  const content = {
    ...location,
    songsDb: null,
    songCount: found.songFiles?.length ?? 0,
    songFiles: [],
    bibleDbs: [],
    bibleFiles: [],
    mediaFiles: [],
    unreadable: { songs: 0, bibles: 0 },
    ...found,
  }
  // Unreadable databases are in none of these counts, so they alone do not make a library worth
  // listing.
  return Object.values(countsOf(content)).some(Boolean) ? content : null
}

/**
 * Keeps the order of the candidates, from which the scan numbers its ids.
 */
export async function detectSources(env: MigrationEnv): Promise<SourceContent[]> {
  const sources: SourceContent[] = []
  for (const location of candidateLocations(env)) {
    // Most of these folders do not exist, which is no news.
    const content = await inspectLocation(location, env).catch(() => null)
    if (content) sources.push(content)
  }
  return sources
}
