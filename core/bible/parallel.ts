import type { BibleBookData, BibleData } from './bible.ts'
import { osisIdsFor } from './book-index.ts'
import { formatReference, type ParsedReference, parseReference } from './reference.ts'

export interface FoundVerse {
  book_name: string
  chapter: number
  verse: number
  text: string
}

export interface ParallelPassage {
  reference: string
  verses: FoundVerse[]
  /** Both or neither, and only when the second Bible has at least one of the verses. */
  secondaryReference?: string
  /** Index by index beside `verses`; null where the second Bible lacks the verse. */
  secondaryVerses?: (FoundVerse | null)[]
}

export const osisIdsOf = (bible: BibleData): readonly string[] => osisIdsFor(bible.books)

function verseAt(book: BibleBookData, chapter: number, verse: number): FoundVerse | null {
  const text = book.chapters[chapter - 1]?.[verse - 1]
  return text ? { book_name: book.name, chapter, verse, text } : null
}

export function referenceVerses(
  bible: BibleData,
  { bookIndex, ranges }: ParsedReference,
): Pick<ParallelPassage, 'reference' | 'verses'> | null {
  const book = bible.books[bookIndex]
  if (!book) return null
  const verses = ranges.flatMap(({ ch, vStart, vEnd }) =>
    (book.chapters[ch - 1] ?? []).flatMap((_, index) =>
      index + 1 >= vStart && index < vEnd ? (verseAt(book, ch, index + 1) ?? []) : [],
    ),
  )
  return verses.length > 0 ? { reference: formatReference(book.name, ranges, book), verses } : null
}

/** By OSIS id, so that Bibles which name or order their books differently still line up. */
export function parallelBookIndex(first: BibleData, bookIndex: number, second: BibleData): number | null {
  const id = osisIdsOf(first)[bookIndex]
  if (!id) return null
  if (id.startsWith('X')) return first.books.length === second.books.length ? bookIndex : null
  const found = osisIdsOf(second).indexOf(id)
  return found < 0 ? null : found
}

export function parallelAt(
  first: BibleData,
  reference: ParsedReference,
  second?: BibleData | null,
): ParallelPassage | null {
  const passage = referenceVerses(first, reference)
  if (!passage || !second || second === first) return passage
  const book = second.books[parallelBookIndex(first, reference.bookIndex, second) ?? -1]
  if (!book) return passage

  const secondaryVerses = passage.verses.map(({ chapter, verse }) => verseAt(book, chapter, verse))
  if (!secondaryVerses.some(Boolean)) return passage
  // The first Bible's verse counts decide the form, so that both references read alike.
  const secondaryReference = formatReference(book.name, reference.ranges, first.books[reference.bookIndex])
  return { ...passage, secondaryReference, secondaryVerses }
}

export function lookupParallel(
  first: BibleData,
  text: string,
  second?: BibleData | null,
): ParallelPassage | null {
  const reference = parseReference(first.books, text)
  return reference && parallelAt(first, reference, second)
}
