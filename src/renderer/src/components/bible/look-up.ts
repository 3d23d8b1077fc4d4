import type { BibleData } from '#core/bible/bible.ts'
import { osisIdsOf, parallelAt } from '#core/bible/parallel.ts'
import { type ParsedReference, parseReference } from '#core/bible/reference.ts'
import { searchText, type TextHit } from '#core/bible/search.ts'
import { parseTextQuery, type TextQuery } from '#core/bible/text-query.ts'
import { isBilingualPassage, type Passage } from '../../utils/library/passages.ts'
import type { ChapterPick } from './bible-picker.tsx'

export interface BiblesInUse {
  primary: BibleData
  second: BibleData | null
}

/** A chapter opened by position. It stands for its label as long as the field holds that, in that Bible only. */
export interface OpenedChapter extends ChapterPick {
  bibleId: string
  label: string
}

export interface PassageResult extends Passage {
  bookIndex: number
  /** What a drag of the whole passage carries, to be looked up again where it is dropped. */
  query: string
  /** The names of the Bibles that gave it text. */
  translations: string[]
}

export interface WordMatches {
  query: TextQuery
  hits: TextHit[]
  total: number
}

/** A book's name alone can give both: its first chapter, and the verses that mention it. */
export interface Found {
  passage: PassageResult | null
  /** Present for every query of words, even when no verse holds them. */
  words: WordMatches | null
}

export const NOTHING_FOUND: Found = { passage: null, words: null }

function wholeChapter({ books }: BibleData, { bookIndex, chapter }: ChapterPick): ParsedReference {
  const verses = books[bookIndex]?.chapters[chapter - 1]?.length
  return { bookIndex, ranges: [{ ch: chapter, vStart: 1, vEnd: verses || 1 }] }
}

function passageAt({ primary, second }: BiblesInUse, reference: ParsedReference | null, query: string) {
  const passage = reference && parallelAt(primary, reference, second)
  if (!passage) return null
  const translations = [primary.name, ...(second && isBilingualPassage(passage) ? [second.name] : [])]
  return { ...passage, bookIndex: reference.bookIndex, query, translations }
}

export function lookUp(bibles: BiblesInUse, text: string, opened: OpenedChapter | null): Found {
  const { primary } = bibles
  if (opened?.bibleId === primary.id && opened.label.trim() === text) {
    const query = `${osisIdsOf(primary)[opened.bookIndex]} ${opened.chapter}`
    return { passage: passageAt(bibles, wholeChapter(primary, opened), query), words: null }
  }
  const query = /\d/.test(text) ? null : parseTextQuery(text)
  return {
    passage: passageAt(bibles, parseReference(primary.books, text), text),
    words: query && { query, ...searchText(primary, text) },
  }
}
