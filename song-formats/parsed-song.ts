import { compact } from '#core/parse.ts'
import type { SongStructure } from '#core/songs/structure.ts'

export type SourceFormat =
  | 'chordpro'
  | 'ccli-usr'
  | 'plaintext'
  | 'songbeamer'
  | 'songselect-text'
  | 'tabular'
  | 'openlyrics'
  | 'opensong'
  | 'propresenter'
  | 'videopsalm'

export interface ParsedSong extends SongStructure {
  title: string
  author?: string
  copyright?: string
  /** Digits only. */
  ccliNumber?: string
  defaultKey?: string
  themes: string[]
  lyrics: string
  chordPro?: string
  sourceFormat: SourceFormat
  /** For a file in an archive: the archive's name, "/" and the entry's path. */
  sourceFile: string
}

/** Answers no song when it finds no title, and may throw on a malformed file. */
export type SongReader = (text: string, name: string) => ParsedSong[]

type Findings = Pick<ParsedSong, 'sections' | 'verseOrder' | 'lyrics' | 'sourceFormat' | 'sourceFile'> & {
  [Field in 'title' | 'author' | 'copyright' | 'ccliNumber' | 'defaultKey' | 'themes' | 'chordPro']?:
    | ParsedSong[Field]
    | undefined
}

/** What a reader found, as its answer: without a title there is no song. */
export function songIfTitled({ title, themes = [], ...findings }: Findings): ParsedSong[] {
  return title ? [{ title, themes, ...compact(findings) }] : []
}
