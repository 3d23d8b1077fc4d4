import type { BibleBookData, BibleData } from './bible.ts'
import { osisForName } from './book-names.ts'
import { CANON, CANON_BY_OSIS } from './canon.ts'
import type { ReadBible, ReadBook } from './formats/read-bible.ts'
import { USFM_BOOKS } from './formats/usfm-books.ts'
import { applyBibleLanguage, detectBibleLanguage } from './language.ts'
import { autoMapBookNames } from './new-bible.ts'

const UNPLACED = 999

function canonicalPosition({ osis, name, short }: ReadBook): number {
  const id = osis ?? osisForName(name) ?? osisForName(short) ?? USFM_BOOKS.get(short.toUpperCase())?.osis
  const position = CANON.findIndex((book) => book.osis === id)
  return position < 0 ? UNPLACED : position
}

/** Of two books in one place the one with the code comes first, and so gets the id: Esther, not Greek Esther. */
export const inCanonicalOrder = (books: readonly ReadBook[]): ReadBook[] =>
  books.toSorted((a, b) => canonicalPosition(a) - canonicalPosition(b) || Number(!a.osis) - Number(!b.osis))

/** The code is not stored, so the name or the short has to say the same. */
function recognizable({ osis, ...book }: ReadBook): BibleBookData {
  const coded = CANON_BY_OSIS.get(osis ?? '')
  const named = osisForName(book.name)
  if (!coded || (named ?? osisForName(book.short)) === osis) return book
  // Older Bibles call the first book of Samuel "1 Kings".
  return { ...book, name: named ? coded.en : book.name, short: coded.osis }
}

/** Sees to it that `assignOsisIds`, which goes by position in 66 books and else by name, finds each book. */
function placeBooks(books: readonly ReadBook[]): BibleBookData[] {
  if (books.length !== CANON.length) return books.map(recognizable)
  const positions = new Set(books.map(canonicalPosition))
  const ordered =
    positions.size === CANON.length && !positions.has(UNPLACED) ? inCanonicalOrder(books) : books
  return ordered.map(({ name, short, chapters }) => ({ name, short, chapters }))
}

/** The last step before a Bible is stored: its language, its books' order, and their names in that language. */
export function prepareImportedBible(read: ReadBible): BibleData {
  const language = read.language ?? detectBibleLanguage(read)
  const named = autoMapBookNames(read).bible
  const bible = { ...named, books: placeBooks(named.books) }
  return language ? applyBibleLanguage(bible, language) : bible
}
