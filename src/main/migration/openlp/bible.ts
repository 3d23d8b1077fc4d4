/*
 * Reads a whole Bible out of an SQLite file, or answers null when the file lacks the tables or is
 * a partial web Bible. The metadata settles that and gives the name. The verses are then gathered
 * per book in one pass and joined to the sorted books, and a book left without chapters is
 * dropped.
 */
import type { DatabaseSync } from 'node:sqlite'
import { CANON } from '#core/bible/canon.ts'
import { bibleOf, type ReadBible, type ReadBook } from '#core/bible/formats/read-bible.ts'
import { tableOf, type VerseTable } from '#core/bible/formats/verse-table.ts'
import { defaultShort } from '#core/bible/new-bible.ts'
import { cellText, columnsOf, hasTables, readDatabase } from './database.ts'

const ABBREVIATION_CHARS = 8

function metadataOf(db: DatabaseSync): Map<string, string> {
  const rows = hasTables(db, 'metadata') ? db.prepare('SELECT key, value FROM metadata').all() : []
  const entries = rows.map(({ key, value }) => [cellText(key).toLowerCase(), cellText(value)] as const)
  // Entries with an empty value are dropped, so an empty name gives way to the fallback and an
  // empty download_source marks no web Bible.
  return new Map(entries.filter(([, value]) => value))
}

/** A web Bible holds only the chapters that were once looked up. */
export const holdsWholeBible = (db: DatabaseSync): boolean =>
  hasTables(db, 'book', 'verse') && !metadataOf(db).has('download_source')

/** In one pass: the table may have no index to find a book by. */
function versesByBook(db: DatabaseSync): Map<string, VerseTable> {
  const tables = new Map<string, VerseTable>()
  for (const row of db.prepare('SELECT book_id, chapter, verse, text FROM verse').all()) {
    const text = cellText(row.text).replace(/<[^<>]*>/g, '')
    // The book_id goes through cellText here and the id in booksOf, so a stored 1 and a stored '1'
    // still meet.
    if (text.trim()) tableOf(tables, cellText(row.book_id)).set(Number(row.chapter), Number(row.verse), text)
  }
  return tables
}

function booksOf(db: DatabaseSync): ReadBook[] {
  const hasReferences = columnsOf(db, 'book').includes('book_reference_id')
  // The id can stand in for the order and for a missing name, but no osis code is derived from it.
  const reference = hasReferences ? 'book_reference_id' : 'id'
  const rows = db.prepare(`SELECT id, ${reference} AS reference, name FROM book ORDER BY reference, id`).all()
  const verses = versesByBook(db)
  const books: ReadBook[] = []
  for (const row of rows) {
    const chapters = verses.get(cellText(row.id))?.toChapters()
    if (!chapters?.length) continue
    // Reference 43 is entry 42 of the canon; null gives -1 and finds nothing.
    const canonical = CANON[Number(row.reference) - 1]
    const name = cellText(row.name) || canonical?.en || `Book ${books.length + 1}`
    books.push({
      name,
      short: defaultShort(name),
      chapters,
      osis: hasReferences ? canonical?.osis : undefined,
    })
  }
  return books
}

export function readOpenLpBible(file: string, fallbackName: string): ReadBible | null {
  return readDatabase(file, (db) => {
    if (!holdsWholeBible(db)) return null
    const name = metadataOf(db).get('name') ?? fallbackName
    // 'La mia Bibbia' is shortened to 'LamiaBib'.
    return bibleOf(name, booksOf(db), name.replace(/\s/g, '').slice(0, ABBREVIATION_CHARS))
  })
}
