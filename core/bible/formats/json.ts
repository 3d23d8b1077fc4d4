/*
 * Reads a Bible from parsed JSON by trying three shapes in turn: a flat list of verses, a list of
 * books with chapters, and objects nested by book, chapter and verse. A shape that yields no book
 * gives null, which passes the data on to the next. The first and last are flattened into rows for
 * `bibleFromRows`, while the book list fills a table for each book.
 */
import { asList, asRecord, isList, isObject } from '../../parse.ts'
import { numberedBookName } from '../new-bible.ts'
import { namedBook } from './named-book.ts'
import { bibleOf, type ReadBible, type ReadBook, UNNAMED_BIBLE } from './read-bible.ts'
import { bibleFromRows } from './rows.ts'
import { VerseTable, wholeNumber } from './verse-table.ts'

const textOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : ''

/** The first of the fields that holds a text or a number. */
const field = (item: unknown, ...keys: string[]): string =>
  keys.map((key) => textOf(asRecord(item)[key])).find(Boolean) ?? ''

/**
 * Unlike `field`, takes only strings, so a numeric `version` is passed over in favour of the next
 * key. Blank strings are passed over too.
 */
function nameField(item: unknown, ...keys: string[]): string | undefined {
  const values = keys.map((key) => asRecord(item)[key])
  return values.map((value) => (typeof value === 'string' ? value.trim() : '')).find(Boolean)
}

/**
 * A bare list is used as it is, whatever the keys. Otherwise an empty list under one key does not
 * hide a filled one under the next.
 */
function listIn(data: unknown, ...keys: string[]): unknown[] {
  if (isList(data)) return data
  return keys.map((key) => asList(asRecord(data)[key])).find((list) => list.length > 0) ?? []
}

function fromVerseRows(data: unknown, name: string): ReadBible | null {
  const rows = listIn(data, 'verses', 'rows').map((row) => ({
    book: field(row, 'book_name', 'bookName', 'book', 'b'),
    chapter: wholeNumber(field(row, 'chapter', 'c')),
    verse: wholeNumber(field(row, 'verse', 'v')),
    text: field(row, 'text', 't'),
  }))
  return bibleFromRows(rows, name)
}

/**
 * Positions give the numbers, unless every item carries one and they ascend: a translation that leaves
 * a verse out would have all the later ones shifted.
 */
function numbered(items: unknown[], key: string): [number, unknown][] {
  const own = items.map((item) => wholeNumber(field(item, key)))
  // Numbers 1, 2, 4 are kept. With 1, 2, 2, or with a first number of 0, the whole list falls back
  // to positions 1, 2, 3.
  const ascending = own.every((number, index) => number > (own[index - 1] ?? 0))
  return items.map((item, index) => [(ascending && own[index]) || index + 1, item])
}

function fromBookList(data: unknown, name: string): ReadBible | null {
  const books: ReadBook[] = []
  for (const book of listIn(data, 'books')) {
    const table = new VerseTable()
    for (const [chapter, verses] of numbered(asList(asRecord(book).chapters), 'chapter')) {
      table.startChapter(chapter)
      for (const [verse, item] of numbered(listIn(verses, 'verses'), 'verse')) {
        // A verse is either the text itself or an object that holds it.
        table.set(chapter, verse, textOf(item) || field(item, 'text', 't'))
      }
    }
    const bookName = nameField(book, 'name', 'book', 'abbrev') ?? numberedBookName(books.length)
    if (table.length > 0) books.push(namedBook(bookName, table.toChapters()))
  }
  return bibleOf(name, books)
}

function numberedEntries(value: unknown): [number, unknown][] {
  // List positions count from 0, chapters and verses from 1. In an object the key itself is the
  // number.
  if (isList(value)) return value.map((item, index) => [index + 1, item])
  return Object.entries(asRecord(value)).map(([key, item]) => [wholeNumber(key), item])
}

/** `{ book: { chapter: { verse: text } } }`, with objects or lists at the two inner levels. */
function fromNested(data: unknown, name: string): ReadBible | null {
  // The entries of a list would make "0" and "1" into book names.
  if (!isObject(data) || isList(data)) return null
  const rows = Object.entries(data).flatMap(([book, chapters]) =>
    numberedEntries(chapters).flatMap(([chapter, verses]) =>
      numberedEntries(verses).map(([verse, text]) => ({ book, chapter, verse, text: textOf(text) })),
    ),
  )
  return bibleFromRows(rows, name)
}

export function parseJsonBible(data: unknown): ReadBible | null {
  const name = nameField(data, 'version', 'translation', 'name', 'abbreviation') ?? UNNAMED_BIBLE
  // The nested shape comes last because it takes every top-level key for a book.
  return fromVerseRows(data, name) ?? fromBookList(data, name) ?? fromNested(data, name)
}
