/*
 * Shapes for taking over another program's library: what was found, which parts of it are wanted,
 * and how many items were brought in, skipped or failed.
 */
import type { BibleFile } from './bible/bible.ts'

export type MigrationApp = 'openlp' | 'opensong' | 'propresenter' | 'songbeamer'
export type MigrationPart = 'songs' | 'bibles' | 'media'

/** The library of another program, found on this computer. */
export interface MigrationSource {
  id: string
  app: MigrationApp
  path: string
  counts: Record<MigrationPart, number>
  mediaBytes: number
  seen: boolean
}

export interface MigrationRequest {
  sourceId: string
  parts: MigrationPart[]
}

export interface MigrationResult {
  ok: boolean
  /**
   * The type allows `ok: false` without a reason, so readers must cope with its absence.
   */
  reason?: 'busy' | 'unknown-source' | 'live'
  songs: number
  songsSkipped: number
  bibles: number
  biblesSkipped: number
  media: number
  failed: number
  bibleFiles: BibleFile[]
}
