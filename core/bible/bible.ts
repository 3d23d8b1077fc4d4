import { validId } from '../ids.ts'
import { asRecord } from '../parse.ts'

export const BIBLE_NAME_MAX = 100
export const BIBLE_ABBR_MAX = 16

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

export function normalizeBibleSelection(raw: unknown): BibleSelection {
  const input = asRecord(raw)
  const primary = validId(input.primary) ?? null
  const secondary = validId(input.secondary) ?? null
  return { primary, secondary: secondary === primary ? null : secondary }
}

/** A picked Bible file as text; the operator window parses it. */
export interface BibleFile {
  name: string
  content: string
}
