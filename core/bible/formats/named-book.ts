import { osisForName } from '../book-names.ts'
import { CANON } from '../canon.ts'
import { defaultShort } from '../new-bible.ts'
import { ROMAN_ORDINALS } from '../reference.ts'
import type { ReadBook } from './read-bible.ts'
import { USFM_BOOKS } from './usfm-books.ts'

/** Common in published tables, and not among the standard names. */
const OTHER_NAMES: ReadonlyMap<string, string> = new Map([
  ['psalm', 'Ps'],
  ['song of songs', 'Song'],
  ['revelation of john', 'Rev'],
])

/**
 * A book of a form that has one text for it. Tables put all sorts there: a name, "I Samuel", a USFM code,
 * or the book's number, which would be no use as a name.
 */
export function namedBook(text: string, chapters: string[][]): ReadBook {
  const numbered = /^\d+$/.test(text) ? CANON[Number(text) - 1] : undefined
  const arabic = text.replace(/^I{1,3}(?= )/, (roman) => ROMAN_ORDINALS[roman.toLowerCase()] ?? roman)
  const name = numbered?.it ?? (osisForName(arabic) ? arabic : text)
  const osis = USFM_BOOKS.get(text)?.osis ?? OTHER_NAMES.get(text.toLowerCase())
  return { name, short: defaultShort(name), chapters, osis }
}
