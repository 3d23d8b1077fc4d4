/*
 * Describes the outcome of a song import, in which the songs read and the problems met stand side
 * by side, so one result can hold both.
 */
import type { Song } from './song.ts'

export type SongImportIssueProblem =
  | 'unsupported_format'
  | 'binary_file'
  | 'parse_failed'
  | 'no_title'
  | 'empty_file'
  | 'encrypted_archive'
  | 'archive_failed'
  | 'song_limit'
  | 'too_large'
  | 'unreadable'

export interface SongImportIssue {
  /** Empty when the issue concerns the whole batch. */
  file: string
  problem: SongImportIssueProblem
  detail?: string
}

export interface SongImportResult {
  songs: Song[]
  issues: SongImportIssue[]
}
