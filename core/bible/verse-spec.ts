import type { BookLike } from './book-index.ts'

/** Verses `vStart` to `vEnd` of chapter `ch`, all counted from 1, both ends included. */
export interface VerseRange {
  ch: number
  vStart: number
  vEnd: number
}

export const plainDashes = (text: string): string => text.replace(/[–—−]/g, '-')

export const verseCount = (book: BookLike, chapter: number): number => book.chapters[chapter - 1]?.length ?? 0

/** "3:16,18", "3.16,18" and "3,16.18" are three customs for the same two verses. */
export function referenceSeparators(spec: string): { cv: string; list: string[] } {
  if (spec.includes(':')) return { cv: ':', list: [',', '.'] }
  return /^\d+\./.test(spec) ? { cv: '.', list: [','] } : { cv: ',', list: ['.'] }
}

/** Null stands for a range that the book does not have. */
type Ranges = (VerseRange | null)[]

function range(book: BookLike, ch: number, vStart: number, last = Infinity): VerseRange | null {
  const vEnd = Math.min(last, verseCount(book, ch))
  return vStart >= 1 && vStart <= vEnd ? { ch, vStart, vEnd } : null
}

function chaptersBetween(book: BookLike, first: number, last: number): number[] | null {
  if (first < 1 || last < first || last > book.chapters.length) return null
  return Array.from({ length: last - first + 1 }, (_, offset) => first + offset)
}

/** One item of a list, its chapter separator written ":". `current` is the chapter of the item before. */
function readItem(
  item: string,
  book: BookLike,
  current?: number,
): { ranges: Ranges; chapter: number } | null {
  const match = /^(?:(\d+):)?(\d+)(?:-(?:(\d+):)?(\d+))?$/.exec(item)
  if (!match) return null
  const [named, from = 0, endChapter, to] = match
    .slice(1)
    .map((digits) => (digits ? Number(digits) : undefined))

  if (endChapter !== undefined) {
    const ranges = chaptersBetween(book, named ?? 0, endChapter)?.map((ch) =>
      range(book, ch, ch === named ? from : 1, ch === endChapter ? to : Infinity),
    )
    return ranges ? { ranges, chapter: endChapter } : null
  }
  const chapter = named ?? current
  if (chapter !== undefined) return { ranges: [range(book, chapter, from, to ?? from)], chapter }
  if (to === undefined) return { ranges: [range(book, from, 1)], chapter: from }
  const whole = chaptersBetween(book, from, to)?.flatMap((ch) => range(book, ch, 1) ?? [])
  return whole ? { ranges: whole, chapter: to } : null
}

/** What follows the book's name, in the order written. One part that the book lacks refuses the whole. */
export function parseVerseSpec(text: string, book: BookLike): VerseRange[] | null {
  const spec = plainDashes(text).replace(/\s/g, '')
  if (!spec) return book.chapters.length > 0 ? [{ ch: 1, vStart: 1, vEnd: verseCount(book, 1) }] : null

  const { cv, list } = referenceSeparators(spec)
  const ranges: Ranges = []
  for (const group of spec.split(';')) {
    let chapter: number | undefined
    for (const item of group.split(new RegExp(`[${list.join('')}]`)).filter(Boolean)) {
      const read = readItem(item.replaceAll(cv, ':'), book, chapter)
      if (!read) return null
      ranges.push(...read.ranges)
      chapter = read.chapter
    }
  }
  return ranges.length > 0 && ranges.every((found) => found !== null) ? ranges : null
}
