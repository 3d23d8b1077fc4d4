/*
 * Takes stock of a library without importing it: how many songs, which databases are whole Bibles
 * and which media files are mentioned. Each database is opened separately and a failure becomes
 * null for that question alone, so the others are still answered. The media paths come from two
 * databases and the settings text, and may repeat.
 */
import { join } from 'node:path'
import type { DatabaseSync } from 'node:sqlite'
import { MEDIA_EXTENSIONS } from '../../media/file-types.ts'
import { holdsWholeBible } from './bible.ts'
import { columnsOf, hasTables, readDatabase } from './database.ts'
import { mediaPathsInSettings, openLpPath } from './media-paths.ts'

export interface StockQuestion {
  dataDir: string
  songsDb: string | null
  /** Every database that may be a Bible. */
  bibleDbs: string[]
  settings: string | null
}

export interface OpenLpStock {
  /** Null when the database is locked or damaged. */
  songCount: number | null
  bibleDbs: string[]
  unreadableBibles: number
  /** They need not exist. */
  mediaPaths: string[]
}

function tryDatabase<T>(file: string, read: (db: DatabaseSync) => T): T | null {
  try {
    return readDatabase(file, read)
  } catch {
    return null
  }
}

function pathsIn(db: DatabaseSync, table: string, olderColumn: string): string[] {
  const present = columnsOf(db, table)
  // Where both columns exist file_path wins; with neither there is nothing to query.
  const column = ['file_path', olderColumn].find((name) => present.includes(name))
  const rows = column ? db.prepare(`SELECT ${column} AS path FROM ${table}`).all() : []
  return rows.flatMap(({ path }) => openLpPath(path) ?? [])
}

/**
 * Counts every row, so it can exceed what readOpenLpSongs returns, which leaves out songs without
 * words.
 */
const countSongs = (db: DatabaseSync) =>
  hasTables(db, 'songs') ? Number(db.prepare('SELECT count(*) AS count FROM songs').get()?.count) : 0

/** Never fails, but waits for every database that is locked: it belongs in a worker. */
export function takeOpenLpStock({ dataDir, songsDb, bibleDbs, settings }: StockQuestion): OpenLpStock {
  // Having no database counts as 0. Null means that it could not be read, and then it is not
  // opened again for its media below.
  const songCount = songsDb ? tryDatabase(songsDb, countSongs) : 0
  // True, false or null for each file: only null counts as unreadable.
  const isBible = bibleDbs.map((file) => tryDatabase(file, holdsWholeBible))
  const imagesDb = join(dataDir, 'images', 'images.sqlite')
  const mediaPaths = [
    tryDatabase(imagesDb, (db) => pathsIn(db, 'image_filenames', 'filename')),
    songsDb && songCount ? tryDatabase(songsDb, (db) => pathsIn(db, 'media_files', 'file_name')) : null,
    mediaPathsInSettings(settings ?? '', Object.values(MEDIA_EXTENSIONS).flat()),
  ]
  return {
    songCount,
    bibleDbs: bibleDbs.filter((_, index) => isBible[index]),
    unreadableBibles: isBible.filter((answer) => answer === null).length,
    mediaPaths: mediaPaths.flatMap((paths) => paths ?? []),
  }
}
