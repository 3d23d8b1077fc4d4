import { XmlElement, XmlText } from '../../xml.ts'
import { osisForName } from '../book-names.ts'
import { CANON } from '../canon.ts'
import { bookNameAt, defaultShort } from '../new-bible.ts'
import { bibleOf, FALLBACK_BIBLE_NAMES, type ReadBible, type ReadBook } from './read-bible.ts'
import { VerseTable, wholeNumber } from './verse-table.ts'
import { attribute, elementsByTag, localName } from './xml-walk.ts'

const SKIPPED = new Set(['note', 'xref', 'caption'])

function numberAttribute(element: XmlElement, name: string): number | undefined {
  const number = wholeNumber(attribute(element, name, name.toUpperCase()))
  return number >= 1 ? number : undefined
}

/** `gr` gives a word its Strong's number and holds the word itself, so it stays. */
function verseText(element: XmlElement): string {
  let text = ''
  for (const child of element.children) {
    if (child instanceof XmlText) text += child.text
    else if (child instanceof XmlElement && !SKIPPED.has(localName(child))) {
      text += localName(child) === 'br' ? ' ' : verseText(child)
    }
  }
  return text
}

function readChapters(book: XmlElement): string[][] {
  const table = new VerseTable()
  let chapter = 0
  for (const chapterElement of elementsByTag(book, 'CHAPTER', 'chapter', 'Chapter')) {
    chapter = numberAttribute(chapterElement, 'cnumber') ?? chapter + 1
    if (chapter > table.length) table.startChapter(chapter)
    let verse = 0
    for (const element of elementsByTag(chapterElement, 'VERS', 'vers', 'Vers', 'V', 'v')) {
      verse = numberAttribute(element, 'vnumber') ?? verse + 1
      const text = verseText(element)
      // An empty verse never wipes one with text, and `aix` is the letter of a verse's part.
      table[attribute(element, 'aix') || !text.trim() ? 'append' : 'set'](chapter, verse, text)
    }
  }
  return table.toChapters()
}

function readBook(book: XmlElement, position: number): ReadBook {
  const number = numberAttribute(book, 'bnumber')
  const name = attribute(book, 'bname', 'BNAME') ?? bookNameAt(number ? number - 1 : position)
  const short = attribute(book, 'bsname', 'BSNAME') ?? defaultShort(name)
  return { name, short, chapters: readChapters(book), osis: CANON[(number ?? 0) - 1]?.osis }
}

/**
 * Some files just count their books, which shows in the standard names among them. A few that disagree
 * prove nothing: older Bibles call the first book of Samuel "1 Kings".
 */
function numbersAreCanonical(books: readonly ReadBook[]): boolean {
  const named = books.filter(({ name, osis }) => osis && osisForName(name))
  return named.filter(({ name, osis }) => osisForName(name) !== osis).length * 10 <= named.length
}

export function parseZefaniaBible(root: XmlElement): ReadBible | null {
  const [bible] = elementsByTag(root, 'XMLBIBLE', 'XMLBible', 'xmlbible')
  if (!bible) return null
  const books = elementsByTag(bible, 'BIBLEBOOK', 'biblebook', 'BibleBook')
    .map(readBook)
    .filter((book) => book.chapters.length > 0)
  if (!numbersAreCanonical(books)) for (const book of books) delete book.osis
  return bibleOf(attribute(bible, 'biblename', 'BIBLENAME') ?? FALLBACK_BIBLE_NAMES.xml, books)
}
