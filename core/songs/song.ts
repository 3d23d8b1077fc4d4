import type { Slide } from '../slide.ts'

export type SongSectionKind =
  | 'verse'
  | 'chorus'
  | 'bridge'
  | 'pre-chorus'
  | 'intro'
  | 'outro'
  | 'tag'
  | 'other'

export interface SongSection {
  /** Unique within the song and the language, such as "v1". */
  key: string
  label: string
  kind: SongSectionKind
  lines: string[]
  /** Only where the song's file names a language. */
  lang?: string
}

export interface Song {
  id: string
  title: string
  artist?: string
  /** In sung order. */
  slides: Slide[]
  ccliNumber?: string
  copyright?: string
  defaultKey?: string
  lyrics?: string
  chordPro?: string
  sections?: SongSection[]
  /** Section keys in sung order, repeats allowed. */
  verseOrder?: string[]
}

/** One song on one day, with its details as they were that day. */
export interface SongUsage {
  songId: string
  usedOn: string
  title: string
  artist?: string
  ccliNumber?: string
  copyright?: string
}
