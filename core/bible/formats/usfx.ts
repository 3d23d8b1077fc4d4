/*
 * Reads a USFX tree by walking each book's elements in document order, where marks for chapters
 * and verses stand among the text instead of enclosing it. The current chapter and the walker's
 * open verse are therefore carried from one element to the next. Books without verses are left
 * out.
 */
import { nodeText, type XmlElement } from '../../xml.ts'
import { defaultShort, numberedBookName } from '../new-bible.ts'
import { bibleOf, FALLBACK_BIBLE_NAMES, type ReadBible, type ReadBook } from './read-bible.ts'
import { USFM_BOOKS } from './usfm-books.ts'
import { HEADING_MARKERS } from './usfm.ts'
import { singleSpaced, VerseTable, wholeNumber } from './verse-table.ts'
import { attribute, elementsByTag, localName, VerseWalker } from './xml-walk.ts'

const SKIPPED = new Set('f fe ef x ex note fr ft fk fq fqa xo xt id ide h toc fig va vp ca rq'.split(' '))
/**
 * The outer group makes both anchors hold for every alternative; without it, `^` would bind only
 * to the first and `$` only to the last.
 */
const HEADING = new RegExp(`^(?:${HEADING_MARKERS})$`)
const BLOCKS = new Set(['p', 'q', 'b', 'optionallinebreak'])

function readChapters(book: XmlElement): string[][] {
  const table = new VerseTable()
  let chapter = 0
  const walker = new VerseWalker((element) => {
    const name = localName(element)
    // Most markers have no element of their own: they are a `p` that names them.
    const marker = element.attributes.sfm ?? name
    if (name === 'v') walker.start(table, chapter, wholeNumber(attribute(element, 'id', 'n')))
    else if (name === 've') walker.end()
    else if (name === 'c') {
      // Closes the last verse before the number changes, so that text ahead of the next verse mark
      // does not join it.
      walker.end()
      chapter = wholeNumber(attribute(element, 'id', 'n'))
    } else if (SKIPPED.has(name) || SKIPPED.has(marker)) return
    else if (HEADING.test(name) || HEADING.test(marker)) walker.enterHeading(element)
    else if (BLOCKS.has(name)) walker.enterBlock(element)
    else walker.enter(element)
  })
  walker.enter(book)
  walker.end()
  return table.toChapters()
}

export function parseUsfxBible(root: XmlElement): ReadBible | null {
  const [base = root] = elementsByTag(root, 'usfx', 'USFX')
  const books: ReadBook[] = []
  for (const book of elementsByTag(base, 'book', 'BOOK')) {
    const chapters = readChapters(book)
    if (chapters.length === 0) continue
    const code = attribute(book, 'id')?.toUpperCase()
    const known = USFM_BOOKS.get(code ?? '')
    const header = singleSpaced(nodeText(elementsByTag(book, 'h', 'H')[0]))
    // An empty header falls through to the English name, then the code, then a numbered name.
    const name = header || known?.en || code || numberedBookName(books.length)
    books.push({ name, short: code ?? defaultShort(name), chapters, osis: known?.osis })
  }
  return bibleOf(FALLBACK_BIBLE_NAMES.usfx, books, 'USFX')
}
