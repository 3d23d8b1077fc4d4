import { accentedKey, type BookLike, findBook, osisIdsFor } from './book-index.ts'
import { compactName } from './book-names.ts'
import { parseVerseSpec, plainDashes, verseCount, type VerseRange } from './verse-spec.ts'

export type { BookLike, VerseRange }

export interface ParsedReference {
  bookIndex: number
  /** In the order written; a verse named twice is there twice. */
  ranges: VerseRange[]
}

export interface ReferenceHead {
  /** The book without accents, spaces and punctuation, after its ordinal: "1gv". */
  key: string
  /** The same with its accents. */
  raw: string
  spec: string
}

export const ROMAN_ORDINALS: Readonly<Record<string, string>> = { i: '1', ii: '2', iii: '3' }

// A Roman ordinal needs a space or a dot after it, or "Is 53" would be the first book of "s".
const REFERENCE = /^(?:([123])\s*(?:\.\s*)?|(i{1,3})[\s.]\s*)?([^\d\s]\D*)(\d.*)?$/is

export function splitReference(text: string): ReferenceHead | null {
  const [, digit, roman = '', book = '', spec = ''] =
    REFERENCE.exec(plainDashes(text.normalize('NFC')).trim()) ?? []
  const ordinal = digit ?? ROMAN_ORDINALS[roman.toLowerCase()] ?? ''
  const key = ordinal + compactName(book)
  return /[a-z]/.test(key) ? { key, raw: ordinal + accentedKey(book), spec } : null
}

function locate(books: readonly BookLike[], text: string): { bookIndex: number; spec: string } | null {
  // A dragged verse names its book by id. Outside the canon that holds a number, and inside it may be another
  // book's short: "Jude" for "Judecători".
  const [, id, spec] = /^(\w+) (\d.*)$/.exec(text.trim()) ?? []
  const byId = id ? osisIdsFor(books).indexOf(id) : -1
  if (spec && byId >= 0) return { bookIndex: byId, spec }

  const head = splitReference(text)
  const bookIndex = head && findBook(books, head.key, head.raw)
  return head && bookIndex !== null ? { bookIndex, spec: head.spec } : null
}

/** Knows the Bible's own names, and the names and abbreviations of all book-name languages. */
export function parseReference(books: readonly BookLike[], text: string): ParsedReference | null {
  const found = locate(books, text)
  const book = found && books[found.bookIndex]
  const ranges = book && parseVerseSpec(found.spec, book)
  return ranges ? { bookIndex: found.bookIndex, ranges } : null
}

/**
 * Give `book` whenever there may be several chapters. Only its verse counts tell "3:16; 4:1-3" from
 * "3:16-4:3", and items of the running order are found by this title.
 */
export function formatReference(name: string, ranges: readonly VerseRange[], book?: BookLike): string {
  const [first] = ranges
  const last = ranges.at(-1)
  if (!first || !last) return name

  const runsOn = ({ ch, vEnd }: VerseRange, index: number) => {
    const next = ranges[index + 1]
    return next?.ch === ch + 1 && next.vStart === 1 && (!book || vEnd === verseCount(book, ch))
  }
  if (ranges.length > 1 && ranges.slice(0, -1).every(runsOn)) {
    return `${name} ${first.ch}:${first.vStart}-${last.ch}:${last.vEnd}`
  }
  const parts = ranges.map(({ ch, vStart, vEnd }, index) => {
    const verses = vStart === vEnd ? `${vStart}` : `${vStart}-${vEnd}`
    if (ranges[index - 1]?.ch === ch) return `,${verses}`
    return `${index > 0 ? '; ' : ''}${ch}:${verses}`
  })
  return `${name} ${parts.join('')}`
}
