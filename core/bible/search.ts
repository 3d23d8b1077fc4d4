import { oncePer } from '../once-per.ts'
import type { BibleBookData, BibleData } from './bible.ts'
import type { FoundVerse } from './parallel.ts'
import { foldSearchPadded, parseTextQuery } from './text-query.ts'

export interface TextHit extends FoundVerse {
  bookIndex: number
}

export interface IndexedVerse {
  book: number
  chapter: number
  verse: number
  folded: string
}

function* indexChapters(books: readonly BibleBookData[], into: IndexedVerse[]): Generator<void> {
  for (const [book, { chapters }] of books.entries()) {
    for (const [chapter, texts] of chapters.entries()) {
      for (const [verse, text] of texts.entries()) {
        if (text) into.push({ book, chapter: chapter + 1, verse: verse + 1, folded: foldSearchPadded(text) })
      }
      yield
    }
  }
}

const indexing = oncePer((books: readonly BibleBookData[]) => {
  const verses: IndexedVerse[] = []
  return { verses, chapters: indexChapters(books, verses) }
})

/**
 * Folds chapter after chapter while `hasTime`, and tells whether the index is whole. A Bible takes some
 * hundred milliseconds, which a window spends better in its idle time than on the first search.
 */
export function extendVerseIndex(bible: BibleData, hasTime: () => boolean): boolean {
  const { chapters } = indexing(bible.books)
  while (!chapters.next().done) if (!hasTime()) return false
  return true
}

export function verseIndexOf(bible: BibleData): readonly IndexedVerse[] {
  extendVerseIndex(bible, () => true)
  return indexing(bible.books).verses
}

/** The verses in which every term begins a word. `total` counts on beyond `limit`. */
export function searchText(bible: BibleData, text: string, limit = 200): { hits: TextHit[]; total: number } {
  const needles = parseTextQuery(text)?.terms.map((term) => ` ${term}`)
  if (!needles) return { hits: [], total: 0 }
  const found = verseIndexOf(bible).filter(({ folded }) => needles.every((needle) => folded.includes(needle)))
  const hits = found.slice(0, limit).map(({ book: bookIndex, chapter, verse }) => {
    const book = bible.books[bookIndex]
    const stored = book?.chapters[chapter - 1]?.[verse - 1] ?? ''
    return { bookIndex, book_name: book?.name ?? '', chapter, verse, text: stored }
  })
  return { hits, total: found.length }
}
