import { defaultShort } from '../new-bible.ts'
import { bibleOf, type ReadBible, type ReadBook, UNNAMED_BIBLE } from './read-bible.ts'
import { USFM_BOOKS } from './usfm-books.ts'
import { singleSpaced, VerseTable } from './verse-table.ts'

/** The markers of lines that are printed between verses: headings, speakers, labels, remarks. */
export const HEADING_MARKERS = String.raw`(?:s|ms|mte?)\d?|mr|sr|r|d|sp|qa|rem|cl|cp|cd`

const HEADING_LINE = new RegExp(String.raw`^[ \t]*\\(?:${HEADING_MARKERS})\b.*?(?=\\[cv]\s+\d|$)`, 'gm')
const NOTE_MARKERS = ['f', 'fe', 'ef', 'x', 'ex', 'fig']
const BOOK_START = /\\id\s+(\w+)/
const NEXT_VERSE = /\\[cv]\s+\d/
// Groups: the chapter; the verse and the letter of its part. Of a range only the start counts.
const CHAPTER_OR_VERSE = /\\c\s+(\d+)|\\v\s+(\d+)([a-z](?=[\s-]))?(?:\u200f?[-–,]\d+(?:[a-z](?=\s))?)?/g

/** A note that is never closed ends with its verse. It must not take the verses up to the next note with it. */
function withoutNotes(text: string, marker: string): string {
  const closing = `\\${marker}*`
  const [before = '', ...opened] = text.split(new RegExp(String.raw`\\${marker}(?![\w*])`))
  const kept = opened.map((piece) => {
    const end = piece.indexOf(closing)
    if (end >= 0) return piece.slice(end + closing.length)
    const next = piece.search(NEXT_VERSE)
    return next < 0 ? '' : piece.slice(next)
  })
  return before + kept.join('')
}

/** Styles keep their words; everything else that is markup goes. */
function withoutMarkers(text: string): string {
  return text
    .replace(/\\(va|vp|ca|rq)\s[^\\]*\\\1\*/g, '') // other numberings, and the source of a quotation
    .replace(/\|[^\\|]*(?=\\\+?\w*\*)/g, '') // attributes
    .replace(/\\\+?[a-z]+\d*(?:\*|(?:-[se])?\s*\\\*| ?)/gi, '') // closing markers, milestones, opening markers
    .replace(/~|\/\//g, ' ') // the fixed space and the optional line break
}

function readChapters(text: string): string[][] {
  const table = new VerseTable()
  const body = text.replace(HEADING_LINE, '')
  const marks = [...body.matchAll(CHAPTER_OR_VERSE)]
  let chapter = 0
  for (const [index, mark] of marks.entries()) {
    const [marker, chapterNumber, verse, part] = mark
    if (chapterNumber) {
      chapter = Number(chapterNumber)
      table.startChapter(chapter)
    } else {
      const words = withoutMarkers(body.slice(mark.index + marker.length, marks[index + 1]?.index))
      table[part ? 'append' : 'set'](chapter, Number(verse), words)
    }
  }
  return table.toChapters()
}

function parseUsfmBook(source: string): ReadBook | null {
  const text = NOTE_MARKERS.reduce(withoutNotes, source)
  const chapters = readChapters(text)
  if (chapters.length === 0) return null

  const line = (marker: string) => {
    const [, rest = ''] = new RegExp(String.raw`\\${marker}\b(.*)`).exec(text) ?? []
    return singleSpaced(withoutMarkers(rest))
  }
  const code = BOOK_START.exec(text)?.[1]?.toUpperCase() ?? ''
  const known = USFM_BOOKS.get(code)
  // The short titles first: the name goes on air in every reference.
  const name = line('toc2') || line('h1?') || line('toc1') || line('mt\\d?') || known?.en || code || 'Libro'
  return { name, short: line('toc3') || code || defaultShort(name), chapters, osis: known?.osis }
}

export function parseUsfmBible(content: string): ReadBible | null {
  const pieces = content.split(/(?=\\id\s+\w)/).filter((piece) => BOOK_START.test(piece))
  const books = (pieces.length > 0 ? pieces : [content]).flatMap((piece) => parseUsfmBook(piece) ?? [])
  const [only, another] = books
  return bibleOf(only && !another ? only.name : UNNAMED_BIBLE, books)
}
