/*
 * Builds books from an OSIS tree in two stages. One walk over the whole tree collects verse text
 * into a table for each book id, with the walker holding the verse that is currently open. The
 * tables are then put in canon order, emptied ones dropped, and the Bible's title is looked up.
 */
import { nodeText, type XmlElement } from '../../xml.ts'
import { CANON, CANON_BY_OSIS } from '../canon.ts'
import { bibleOf, FALLBACK_BIBLE_NAMES, type ReadBible } from './read-bible.ts'
import { singleSpaced, tableOf, type VerseTable, wholeNumber } from './verse-table.ts'
import { attribute, elementsByTag, localName, VerseWalker } from './xml-walk.ts'

const SKIPPED = new Set(['note', 'header', 'catchword', 'figure'])
const HEADINGS = new Set(['title', 'speaker'])
const BLOCKS = new Set(['l', 'lb', 'p'])

/** "Gen.1.1". Of a list of verses, the first counts. */
function placeOf(id: string | undefined): { book: string; chapter: number; verse: number } | null {
  const [book, ...numbers] = id?.split('.') ?? []
  const [chapter = NaN, verse = NaN] = numbers.slice(0, 2).map(wholeNumber)
  // Adding the two tests both at once, since NaN spreads through the sum. "Gen.1" has no verse and
  // gives null.
  return book && !Number.isNaN(chapter + verse) ? { book, chapter, verse } : null
}

/** A verse is either an element around its text or a pair of empty milestones, `sID` and `eID`. */
function gatherVerses(root: XmlElement): Map<string, VerseTable> {
  const tables = new Map<string, VerseTable>()
  let inContainer = false

  function visitVerse(element: XmlElement): void {
    const { sID, eID, osisID } = element.attributes
    const isEnd = sID === undefined && eID !== undefined
    const place = isEnd ? null : (placeOf(sID) ?? placeOf(osisID))
    // An end mark and an unreadable id both close the open verse, so the text that follows is not
    // added to it.
    if (!place) return walker.end()
    walker.start(tableOf(tables, place.book), place.chapter, place.verse)
    // After a start milestone the text comes in later elements, so the verse stays open until
    // something ends it. A container is walked and closed right here.
    if (sID !== undefined) return
    inContainer = true
    walker.enter(element)
    walker.end()
    inContainer = false
  }

  // `visitVerse` uses this constant before its declaration, which works because it runs only once
  // the walk has begun.
  const walker = new VerseWalker((element) => {
    const name = localName(element)
    if (name === 'verse') return visitVerse(element)
    if (SKIPPED.has(name) || (name === 'rdg' && inContainer)) return
    if (HEADINGS.has(name)) return walker.enterHeading(element)
    if (BLOCKS.has(name)) return walker.enterBlock(element)
    // A verse that lacks its end must not take in the introduction of what follows.
    if (name === 'chapter' || (name === 'div' && element.attributes.type === 'book')) walker.end()
    walker.enter(element)
  })
  walker.enter(root)
  walker.end()
  return tables
}

export function parseOsisBible(root: XmlElement): ReadBible | null {
  const tables = gatherVerses(root)
  // Books outside the canon follow it, sorted by id, so their order does not depend on the file.
  const others = [...tables.keys()].filter((id) => !CANON_BY_OSIS.has(id))
  const ids = [...CANON.map((book) => book.osis), ...others.toSorted((a, b) => a.localeCompare(b, 'en'))]
  const books = ids.flatMap((id) => {
    const chapters = tables.get(id)?.toChapters() ?? []
    return chapters.length > 0 ? { name: CANON_BY_OSIS.get(id)?.en ?? id, short: id, chapters } : []
  })

  const [osisText] = elementsByTag(root, 'osisText')
  const workId = osisText && attribute(osisText, 'osisIDWork')
  const title = elementsByTag(root, 'work')
    .map((work) => singleSpaced(nodeText(elementsByTag(work, 'title')[0])))
    .find(Boolean)
  return bibleOf(title ?? workId ?? FALLBACK_BIBLE_NAMES.xml, books, workId)
}
