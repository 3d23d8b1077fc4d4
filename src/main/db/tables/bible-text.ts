// Verses are keyed by OSIS book id, chapter and verse, whatever order the imported file had.
import type { BibleBookData, BibleData } from '#core/bible/bible.ts'
import { assignOsisIds } from '#core/bible/book-names.ts'
import { normalizeBibleLanguage } from '#core/bible/language-codes.ts'
import { isValidId } from '#core/ids.ts'
import { asList, isList } from '#core/parse.ts'
import { assertId } from '../../security/guards.ts'
import { asText, now } from '../cells.ts'
import type { Sql } from '../sql.ts'
import { bibleMeta, bibleRow } from './bibles.ts'

interface BookNames {
  /** The book's place in its Bible, from 0. */
  idx: number
  name: string
  short: string
}

/**
 * A stored book. `osis` is the key its verses are filed under, while `idx` is the place by which
 * callers ask for it.
 */
interface BookRow extends BookNames {
  osis: string
  /**
   * How many chapters there are, including those without any text.
   */
  chapters: number
}

/**
 * Chapter and verse count from 1 here and from 0 in the arrays of a `BibleData`, so each crossing
 * between the two adds or takes away one.
 */
interface VerseRow {
  book: string
  chapter: number
  verse: number
  text: string
}

/**
 * Ends at its WHERE clause so that a caller can append an order or a further condition.
 */
const SELECT_BOOKS =
  'SELECT book_index AS idx, osis, name, short, chapter_count AS chapters FROM bible_books WHERE bible_id = ?'

function deleteText(sql: Sql, id: string): void {
  // In one sweep: the foreign key would do it book by book.
  sql.run('DELETE FROM bible_verses WHERE bible_id = ?', id)
  // The verses are already gone, so the foreign key finds nothing left to remove for each book.
  sql.run('DELETE FROM bible_books WHERE bible_id = ?', id)
}

function insertBook(sql: Sql, id: string, index: number, osis: string, book: BibleBookData): void {
  // The count is stored apart from the verses, so a book whose third and last chapter is empty
  // still loads with three chapters.
  const chapters = asList(book.chapters)
  sql.run(
    'INSERT INTO bible_books (bible_id, book_index, osis, name, short, chapter_count) VALUES (?, ?, ?, ?, ?, ?)',
    id,
    index,
    osis,
    asText(book.name),
    asText(book.short),
    chapters.length,
  )
  const insertVerse = 'INSERT INTO bible_verses (bible_id, book, chapter, verse, text) VALUES (?, ?, ?, ?, ?)'
  chapters.forEach((verses, chapter) => {
    asList(verses).forEach((text, verse) => {
      // An empty or non-text verse gets no row, but the verses after it keep their numbers: `['a',
      // '', 'c']` is stored as verses 1 and 3.
      if (typeof text === 'string' && text) sql.run(insertVerse, id, osis, chapter + 1, verse + 1, text)
    })
  })
}

/** Replaces the text whole or not at all. Without a `language` field the stored language stays. */
export function saveBible(sql: Sql, bible: BibleData): void {
  const id = assertId(bible.id, 'bible id')
  // Checked before the transaction, so that a malformed import fails while the old text is still
  // in place.
  if (!isList(bible.books)) throw new Error('Invalid bible')
  const osisIds = assignOsisIds(bible.books)
  sql.transaction(() => {
    deleteText(sql, id)
    // Updating the row in place keeps the `created_at` of the first import. A missing language
    // arrives as null, and COALESCE keeps the stored one. A language that is given but not
    // recognised arrives as empty text, which is not null and so replaces it.
    sql.run(
      `INSERT INTO bibles (id, name, abbreviation, language, created_at) VALUES (?1, ?2, ?3, ?4, ?5)
       ON CONFLICT (id) DO UPDATE SET name = ?2, abbreviation = ?3, language = COALESCE(?4, language)`,
      id,
      asText(bible.name),
      asText(bible.abbreviation),
      bible.language === undefined ? null : (normalizeBibleLanguage(bible.language) ?? ''),
      now(),
    )
    // `osisIds` runs parallel to the books, so the index that pairs them also becomes the book's
    // place.
    bible.books.forEach((book, index) => insertBook(sql, id, index, osisIds[index] ?? '', book))
  })
}

export function deleteBible(sql: Sql, id: string): void {
  assertId(id, 'bible id')
  sql.transaction(() => {
    deleteText(sql, id)
    sql.run('DELETE FROM bibles WHERE id = ?', id)
  })
}

function findBible(sql: Sql, id: string) {
  // An id that is not valid counts as a Bible that does not exist, so the readers built on this
  // answer null.
  const header = isValidId(id) && bibleRow(sql, id)
  return header ? { header, books: sql.all<BookRow>(`${SELECT_BOOKS} ORDER BY book_index`, id) } : null
}

/** Verses that the Bible lacks become empty texts. */
function placeVerse(verses: string[], { verse, text }: Pick<VerseRow, 'verse' | 'text'>): void {
  // Rows may come in any order. If verse 3 is first, two empty texts are pushed and it lands at
  // index 2; verse 1 then overwrites index 0 and the list does not grow.
  while (verses.length < verse - 1) verses.push('')
  verses[verse - 1] = text
}

export function loadBible(sql: Sql, id: string): BibleData | null {
  const bible = findBible(sql, id)
  if (!bible) return null
  // Keyed by OSIS id to find the book of a verse, and filled in book order, which a Map keeps for
  // the result.
  const books = new Map<string, BibleBookData>()
  for (const { osis, name, short, chapters } of bible.books) {
    books.set(osis, { name, short, chapters: Array.from({ length: chapters }, () => []) })
  }
  // Read row by row, so that the verse rows are not all held in memory beside the Bible being
  // built. The loop writes nothing, as `iterate` requires.
  for (const row of sql.iterate<VerseRow>(
    'SELECT book, chapter, verse, text FROM bible_verses WHERE bible_id = ?',
    id,
  )) {
    // A verse whose book is not listed, or whose chapter is beyond the stored count, is passed
    // over.
    const verses = books.get(row.book)?.chapters[row.chapter - 1]
    if (verses) placeVerse(verses, row)
  }
  return { ...bibleMeta(bible.header), books: [...books.values()] }
}

export function getBibleBooks(sql: Sql, id: string): (BookNames & { chapters: number })[] | null {
  return (
    findBible(sql, id)?.books.map(({ idx, name, short, chapters }) => ({ idx, name, short, chapters })) ??
    null
  )
}

/** The highest verse of every chapter: all that a typed reference is resolved against. */
export function getBibleOutline(sql: Sql, id: string): (BookNames & { verseCounts: number[] })[] | null {
  const bible = findBible(sql, id)
  if (!bible) return null
  // One grouped query serves the whole Bible instead of one for each chapter. The keys join OSIS
  // id and chapter, counted from 1.
  const lastVerses = new Map(
    sql
      .all<Omit<VerseRow, 'text'>>(
        'SELECT book, chapter, MAX(verse) AS verse FROM bible_verses WHERE bible_id = ? GROUP BY book, chapter',
        id,
      )
      .map(({ book, chapter, verse }) => [`${book}.${chapter}`, verse]),
  )
  // The count is the highest verse number and not the number of rows: stored verses 1, 2 and 5
  // give 5. A chapter without verses gives 0.
  return bible.books.map(({ idx, osis, name, short, chapters }) => ({
    idx,
    name,
    short,
    verseCounts: Array.from(
      { length: chapters },
      (_, chapter) => lastVerses.get(`${osis}.${chapter + 1}`) ?? 0,
    ),
  }))
}

export function getBibleChapter(
  sql: Sql,
  id: string,
  bookIdx: number,
  chapterIdx: number,
): { bookName: string; verses: string[] } | null {
  // `isInteger` also turns away NaN and fractions before they reach a query.
  if (!isValidId(id) || !Number.isInteger(bookIdx) || !Number.isInteger(chapterIdx)) return null
  const book = sql.get<BookRow>(`${SELECT_BOOKS} AND book_index = ?`, id, bookIdx)
  // The index counts from 0, so a book of 50 chapters takes 0 to 49.
  if (!book || chapterIdx < 0 || chapterIdx >= book.chapters) return null
  const rows = sql.all<Pick<VerseRow, 'verse' | 'text'>>(
    'SELECT verse, text FROM bible_verses WHERE bible_id = ? AND book = ? AND chapter = ?',
    id,
    book.osis,
    chapterIdx + 1,
  )
  const verses: string[] = []
  for (const row of rows) placeVerse(verses, row)
  // A chapter that exists but has no verses answers an empty list, unlike an unknown one, which
  // answers null.
  return { bookName: book.name, verses }
}
