import type { BibleData, BibleMeta } from '#core/bible/bible.ts'
import type { SongImportResult } from '#core/songs/import-result.ts'
import type { SectionLabels } from '#core/songs/section-labels.ts'
import type { Song } from '#core/songs/song.ts'
import type { MigrationEnv } from './sources.ts'

export interface MigrationDeps {
  env: MigrationEnv
  listSongs: () => Song[]
  /** Answers how many it stored. */
  importSongs: (songs: Song[]) => number
  listBibles: () => BibleMeta[]
  saveBible: (bible: BibleData) => void
  registerMedia: (path: string) => Promise<unknown>
  /** Is given no more paths than one import takes. */
  parseSongFiles: (paths: string[]) => Promise<SongImportResult>
  labels: () => SectionLabels
  isLive: () => boolean
  quitting: () => boolean
  /** The keys of the libraries that were offered or imported, oldest first. */
  getSeen: () => string[]
  setSeen: (keys: string[]) => void
}
