import type { BibleBookData, BibleData } from '../bible.ts'
import { defaultAbbreviation, makeId } from '../new-bible.ts'

export interface ReadBook extends BibleBookData {
  /** Which book the file's own code says it is. It serves the import and is not stored. */
  osis?: string | undefined
}

/** A Bible as a reader gives it, before it is prepared for the library. */
export interface ReadBible extends BibleData {
  books: ReadBook[]
}

export const UNNAMED_BIBLE = 'Bibbia'

/** What the readers call a Bible whose file gives it no name. */
export const FALLBACK_BIBLE_NAMES = {
  plain: UNNAMED_BIBLE,
  xml: 'Bible',
  openSong: 'Bibbia (OpenSong)',
  usfx: 'Bibbia (USFX)',
} as const

export function bibleOf(name: string, books: ReadBook[], abbreviation?: string): ReadBible | null {
  if (books.length === 0) return null
  return { id: makeId(), name, abbreviation: abbreviation || defaultAbbreviation(name), books }
}
