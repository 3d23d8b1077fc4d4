/*
 * Turns a typed Bible reference into zero-based chapter and verse indexes with a readable label,
 * or null when nothing in the outline matches. The text is parsed against the outline first, then
 * its first range is cut to the verse limit and labelled.
 */
import { formatReference, parseReference } from '#core/bible/reference.ts'
import { MAX_REF_QUERY, type RemoteBook, type RemoteRef } from '#core/remote/library.ts'

export interface BookOutline extends Omit<RemoteBook, 'chapters'> {
  /** The highest verse of each chapter. */
  verseCounts: number[]
}

const NAMES_A_VERSE_RE = /\d\s*[:.,]\s*\d/

/** Only the first range counts, and at most `maxVerses` of it. */
export function resolveRemoteRef(outline: BookOutline[], typed: string, maxVerses: number): RemoteRef | null {
  const query = typed.trim()
  if (!query || query.length > MAX_REF_QUERY) return null
  // Array(length) has a length but no text in it, which is enough to tell the parser how many
  // verses a chapter has.
  const books = outline.map(({ name, short, verseCounts }) => ({
    name,
    short,
    chapters: verseCounts.map((length) => Array<string>(length)),
  }))
  const parsed = parseReference(books, query)
  const book = parsed && outline[parsed.bookIndex]
  const range = parsed?.ranges[0]
  if (!book || !range) return null

  const { ch, vStart } = range
  // With a limit of 50, verses 1-176 end at min(176, 1 + 50 - 1) = 50.
  const vEnd = Math.min(range.vEnd, vStart + maxVerses - 1)
  // Compares the end before the cut, so a chapter longer than the limit still counts as covered:
  // 51 verses stay a whole chapter although only 50 are returned.
  const coversChapter = vStart === 1 && range.vEnd === book.verseCounts[ch - 1]
  // A second range or a typed verse number rules out a whole chapter, so "Sal 23-24" and "Sal
  // 119:1-176" are both labelled with their verses.
  const whole = parsed.ranges.length === 1 && coversChapter && !NAMES_A_VERSE_RE.test(query)
  const label = whole ? `${book.name} ${ch}` : formatReference(book.name, [{ ch, vStart, vEnd }])
  // The book is given by its own idx, which can differ from its position in the outline.
  return { book: book.idx, chapter: ch - 1, from: vStart - 1, to: vEnd - 1, label, whole }
}
