/*
 * Reads an OpenSong tree of books, chapters and verses, filling one table for each book and
 * keeping only books that end up with chapters. Tags and number attributes are accepted in either
 * case.
 */
import type { XmlElement } from '../../xml.ts'
import { numberedBookName } from '../new-bible.ts'
import { namedBook } from './named-book.ts'
import { bibleOf, FALLBACK_BIBLE_NAMES, type ReadBible, type ReadBook } from './read-bible.ts'
import { VerseTable, wholeNumber } from './verse-table.ts'
import { attribute, elementsByTag } from './xml-walk.ts'

const numberOf = (element: XmlElement): number => wholeNumber(attribute(element, 'n', 'N'))

function readChapters(book: XmlElement): string[][] {
  const table = new VerseTable()
  for (const element of elementsByTag(book, 'c', 'C')) {
    // NaN fails this comparison as well, so a chapter without a usable number is placed by the
    // table's current length plus one.
    const chapter = numberOf(element) >= 1 ? numberOf(element) : table.length + 1
    table.startChapter(chapter)
    for (const verse of elementsByTag(element, 'v', 'V')) table.set(chapter, numberOf(verse), verse.text)
  }
  return table.toChapters()
}

export function parseOpenSongBible(root: XmlElement): ReadBible | null {
  // The root stands in when the search finds no such element.
  const [base = root] = elementsByTag(root, 'bible', 'Bible', 'BIBLE')
  const books: ReadBook[] = []
  for (const book of elementsByTag(base, 'b', 'B')) {
    const chapters = readChapters(book)
    const name = attribute(book, 'n', 'N') ?? numberedBookName(books.length)
    if (chapters.length > 0) books.push(namedBook(name, chapters))
  }
  return bibleOf(attribute(base, 'biblename', 'n') ?? FALLBACK_BIBLE_NAMES.openSong, books)
}
