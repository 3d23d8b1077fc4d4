import type { BibleData } from '#core/bible/bible.ts'
import { type FoundVerse, osisIdsOf, parallelAt, type ParallelPassage } from '#core/bible/parallel.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { Slide } from '#core/slide.ts'
import { newItemId } from '../ids.ts'
import { findScriptureItem } from './items.ts'

export type Passage = ParallelPassage

export const verseLabel = ({ book_name, chapter, verse }: FoundVerse): string =>
  `${book_name} ${chapter}:${verse}`

export const isBilingualPassage = ({ secondaryVerses = [] }: Passage): boolean =>
  secondaryVerses.some(Boolean)

/** However long, a verse is one line: the renderer wraps it and pagination splits it between words. */
function verseLines({ text }: FoundVerse): string[] {
  const line = text.trim().replace(/\s+/g, ' ')
  return line ? [line] : []
}

export function passageToServiceItem(passage: Passage): ServiceItem {
  const slides = passage.verses.map((verse, index): Slide => {
    const second = passage.secondaryVerses?.[index]
    return {
      id: newItemId(),
      label: verseLabel(verse),
      lines: verseLines(verse),
      ...(second && { secondaryLines: verseLines(second), secondaryLabel: verseLabel(second) }),
    }
  })
  const type = isBilingualPassage(passage) ? 'scripture-bilingual' : 'scripture'
  return { id: newItemId(), type, title: passage.reference, slides }
}

export const findPassageItem = (items: readonly ServiceItem[], passage: Passage): ServiceItem | undefined =>
  findScriptureItem(items, passageToServiceItem(passage))

/** Every chapter is named: "8:39-9:1" would read as all the verses in between. */
function pickedLabel(verses: readonly FoundVerse[]): string {
  const follows = (index: number) => {
    const [before, verse] = [verses[index - 1], verses[index]]
    return !!verse && before?.chapter === verse.chapter && before.verse + 1 === verse.verse
  }
  const parts = verses.map(({ book_name, chapter, verse }, index) => {
    if (index === 0) return `${book_name} ${chapter}:${verse}`
    if (follows(index)) return follows(index + 1) ? '' : `-${verse}`
    return verses[index - 1]?.chapter === chapter ? `,${verse}` : `; ${chapter}:${verse}`
  })
  return parts.join('')
}

function pickVerses(passage: Passage, indices: readonly number[]): Passage {
  const isPicked = (_: unknown, index: number) => indices.includes(index)
  const verses = passage.verses.filter(isPicked)
  const secondaryVerses = passage.secondaryVerses?.filter(isPicked) ?? []
  const present = secondaryVerses.filter((verse) => verse !== null)
  return {
    reference: pickedLabel(verses),
    verses,
    ...(present.length > 0 && { secondaryReference: pickedLabel(present), secondaryVerses }),
  }
}

export const passageVerse = (passage: Passage, index: number): Passage => pickVerses(passage, [index])

/** In reading order, whatever the order of picking. */
export function passageSubset(passage: Passage, indices: readonly number[]): Passage | null {
  const subset = pickVerses(passage, indices)
  return subset.verses.length > 0 ? subset : null
}

/** Chapter and verses count from 0. */
export function passageFromRange(
  bible: BibleData,
  bookIndex: number,
  chapter: number,
  from: number,
  to: number,
  secondary?: BibleData | null,
): Passage | null {
  if (to < from) return null
  const ranges = [{ ch: chapter + 1, vStart: from + 1, vEnd: to + 1 }]
  return parallelAt(bible, { bookIndex, ranges }, secondary?.id === bible.id ? null : secondary)
}

/** "Rom 8:28" in any language. */
export function osisVerseRef(bible: BibleData, bookIndex: number, verse: FoundVerse): string | null {
  const id = osisIdsOf(bible)[bookIndex]
  return id ? verseLabel({ ...verse, book_name: id }) : null
}
