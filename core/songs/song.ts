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

/** In a save, a field that is there without a value is cleared, and one that is left out is kept. */
export interface Song {
  id: string
  title: string
  artist?: string | undefined
  /** In sung order. */
  slides: Slide[]
  ccliNumber?: string | undefined
  copyright?: string | undefined
  defaultKey?: string
  lyrics?: string
  chordPro?: string | undefined
  sections?: SongSection[]
  /** Section keys in sung order, repeats allowed. */
  verseOrder?: string[]
}

/** What a song adds to the pages of its items: their footer and the stage's chords. */
export type SongExtras = Pick<Song, 'id' | 'ccliNumber' | 'copyright' | 'chordPro'>

/** One song on one day, with its details as they were that day. */
export interface SongUsage {
  songId: string
  usedOn: string
  title: string
  artist?: string
  ccliNumber?: string
  copyright?: string
}
