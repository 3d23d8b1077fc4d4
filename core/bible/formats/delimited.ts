/*
 * Reads a Bible written as one verse per line, with cells separated by tabs, semicolons or commas.
 * The first line settles both the delimiter and, if it is a header, the columns; every later line
 * is cut by those same choices. The rows then go to `bibleFromRows`, which drops incomplete ones
 * and gives null when no book remains.
 */
import type { ReadBible } from './read-bible.ts'
import { bibleFromRows, linesOf, type VerseRow } from './rows.ts'
import { wholeNumber } from './verse-table.ts'

type Columns = Record<keyof VerseRow, number>

const DEFAULT_COLUMNS: Columns = { book: 0, chapter: 1, verse: 2, text: 3 }

const QUOTED_CELL = String.raw`^ *"([^"]*(?:""[^"]*)*)" *`

/** A cell counts as quoted only when its quotes enclose all of it: any others belong to the verse. */
function lineSplitter(delimiter: string): (line: string) => string[] {
  const quotedCell = new RegExp(`${QUOTED_CELL}(?=${delimiter}|$)`)
  return (line) => {
    const cells: string[] = []
    for (let at = 0; at <= line.length;) {
      const rest = line.slice(at)
      const [quoted, inner] = quotedCell.exec(rest) ?? []
      const raw = quoted ?? rest.split(delimiter, 1)[0] ?? ''
      cells.push(inner?.replaceAll('""', '"') ?? raw)
      // Advances by the raw length, quotes included, plus the delimiter. For "a," the position
      // goes 0, 2, 3: the loop still runs at 2, the line's length, and so yields the empty last
      // cell.
      at += raw.length + 1
    }
    return cells
  }
}

function headerColumns(firstCells: readonly string[]): Columns | null {
  const cells = firstCells.map((cell) => cell.toLowerCase().replace(/[\s_]/g, ''))
  // An exact match under any of the names wins over a cell that merely contains one.
  const column = (...names: string[]) =>
    [
      ...names.map((name) => cells.indexOf(name)),
      ...names.map((name) => cells.findIndex((cell) => cell.includes(name))),
    ].find((index) => index >= 0)
  const chapter = column('chapter', 'chapternumber')
  const verse = column('verse', 'versenumber')
  const text = column('text', 'scripture', 'content', 'versetext')
  // One cell that holds all three words is a line cut at the wrong delimiter.
  if (chapter === undefined || verse === undefined || text === undefined || chapter === verse) return null
  return { book: column('bookname', 'book') ?? 0, chapter, verse, text }
}

function delimiterOf(firstLine: string): string {
  if (firstLine.includes('\t')) return '\t'
  const cells = lineSplitter(';')(firstLine)
  // Numbers in the second and third cells mark a row: "Gen;1;1;In the beginning, God" is cut at
  // semicolons despite its comma.
  const isRow = cells.length > 3 && cells.slice(1, 3).every((cell) => /^\s*\d+\s*$/.test(cell))
  return cells.length > 1 && (!firstLine.includes(',') || isRow || headerColumns(cells)) ? ';' : ','
}

/** In an unquoted verse, a comma or semicolon followed by a space is punctuation, not the next column. */
function verseText([text = '', ...after]: string[], delimiter: string): string {
  if (delimiter === '\t' || text.startsWith(' ')) return text
  // Finds the first cell that is not a continuation. "In the beginning, God,note" gives back "In
  // the beginning, God" and leaves "note" out.
  const end = after.findIndex((cell) => !/^(?:["”’']* |["”’']+$)/.test(cell))
  return [text, ...(end < 0 ? after : after.slice(0, end))].join(delimiter)
}

export function parseDelimitedBible(content: string): ReadBible | null {
  const lines = linesOf(content)
  const [firstLine = ''] = lines
  const delimiter = delimiterOf(firstLine)
  const split = lineSplitter(delimiter)
  const header = headerColumns(split(firstLine))
  const columns = header ?? DEFAULT_COLUMNS
  const rows = lines.slice(header ? 1 : 0).map((line) => {
    const cells = split(line)
    return {
      book: cells[columns.book] ?? '',
      chapter: wholeNumber(cells[columns.chapter]),
      verse: wholeNumber(cells[columns.verse]),
      text: verseText(cells.slice(columns.text), delimiter),
    }
  })
  return bibleFromRows(rows)
}
