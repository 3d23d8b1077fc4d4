export interface BibleMeta {
  id: string
  name: string
  abbreviation: string
  language?: string
}

export interface BibleBookData {
  name: string
  short: string
  /** Verse n of a chapter is at index n - 1; a missing verse is the empty text. */
  chapters: string[][]
}

export interface BibleData extends BibleMeta {
  books: BibleBookData[]
}

export interface BibleInfoPatch {
  name?: string
  abbreviation?: string
  /** Null clears it. */
  language?: string | null
}

/** The ids of the Bibles that the operator reads from. */
export interface BibleSelection {
  primary: string | null
  secondary: string | null
}

/** A picked Bible file as text; the operator window parses it. */
export interface BibleFile {
  name: string
  content: string
}
