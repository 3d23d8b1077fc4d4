import type { BibleFile } from '../bible/bible.ts'

export type MigrationApp = 'openlp' | 'opensong' | 'propresenter' | 'songbeamer'

/** In the order in which they are listed and imported. */
export const MIGRATION_PARTS = ['songs', 'bibles', 'media'] as const
export type MigrationPart = (typeof MIGRATION_PARTS)[number]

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
  reason?: 'busy' | 'unknown-source' | 'live'
  songs: number
  songsSkipped: number
  bibles: number
  biblesSkipped: number
  media: number
  failed: number
  bibleFiles: BibleFile[]
}

/** With a reason it is the answer to a run that was refused. */
export function emptyResult(reason?: MigrationResult['reason']): MigrationResult {
  const counts = { songs: 0, songsSkipped: 0, bibles: 0, biblesSkipped: 0, media: 0, failed: 0 }
  return { ok: !reason, ...(reason && { reason }), ...counts, bibleFiles: [] }
}

/** Names a library for good; its id is only its place in one scan. */
export const libraryKey = (app: MigrationApp, path: string): string => `${app}|${path}`
