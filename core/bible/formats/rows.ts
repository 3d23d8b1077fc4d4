import { namedBook } from './named-book.ts'
import { bibleOf, type ReadBible, UNNAMED_BIBLE } from './read-bible.ts'
import { tableOf, type VerseTable } from './verse-table.ts'

export interface VerseRow {
  book: string
  chapter: number
  verse: number
  text: string
}

/** Books come in the order of their first row. Incomplete rows are passed over. */
export function bibleFromRows(rows: readonly VerseRow[], name = UNNAMED_BIBLE): ReadBible | null {
  const tables = new Map<string, VerseTable>()
  for (const { book, chapter, verse, text } of rows) {
    const complete = book.trim() && text.trim() && !Number.isNaN(chapter + verse)
    if (complete) tableOf(tables, book.trim()).set(chapter, verse, text)
  }
  const books = [...tables].map(([book, table]) => namedBook(book, table.toChapters()))
  return bibleOf(name, books)
}

export const linesOf = (content: string): string[] => content.split(/[\r\n]+/).filter((line) => line.trim())

/** Lines such as "1 Corinthians 13:4 Love is patient". */
export function parsePlainVerseLines(content: string): ReadBible | null {
  const lines = linesOf(content)
  const rows = lines.flatMap((line) => {
    const place = /\s(\d+):(\d+)\s/.exec(line)
    if (!place) return []
    const text = line.slice(place.index + place[0].length)
    return { book: line.slice(0, place.index), chapter: Number(place[1]), verse: Number(place[2]), text }
  })
  // Any prose has a line here and there that quotes a verse or tells the time.
  return rows.length * 10 >= lines.length ? bibleFromRows(rows) : null
}
