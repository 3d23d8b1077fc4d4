/*
 * Turns unknown input into a deck of designed slides, and such a deck into general slides.
 * parseDeck has the entries read by parseDeckSlide, which in turn has the design parsed, and null
 * at either level means that this piece is unusable. The conversion afterwards relies on the
 * parsed types.
 */
import { isValidId } from '../ids.ts'
import { DECK_LIMITS, PLAYLIST_LIMITS } from '../limits.ts'
import { compact, cutText, isPlainRecord, nonBlankText, parseUniqueList, trimmedText } from '../parse.ts'
import { parseSlideDuration, type Slide } from '../slide.ts'
import { parseSlideDesign, type SlideDesign } from './design.ts'

export type DeckSource = 'pdf' | 'custom'

export interface DeckSlide {
  id: string
  label: string
  design: SlideDesign
  notes?: string
  /** Seconds until auto-advance. */
  duration?: number
}

export interface SlideDeck {
  id: string
  name: string
  source: DeckSource
  slides: DeckSlide[]
  updatedAt: string
}

/**
 * Only a bad id or a design that is not a record rejects the slide; its other fields cannot.
 */
export function parseDeckSlide(raw: unknown): DeckSlide | null {
  if (!isPlainRecord(raw) || !isValidId(raw.id)) return null
  const design = parseSlideDesign(raw.design)
  if (!design) return null
  return compact({
    id: raw.id,
    label: cutText(raw.label, DECK_LIMITS.label),
    design,
    notes: nonBlankText(raw.notes, DECK_LIMITS.notes),
    duration: parseSlideDuration(raw.duration),
  })
}

export function parseDeck(raw: unknown): SlideDeck | null {
  if (!isPlainRecord(raw) || !isValidId(raw.id)) return null
  const slides = parseUniqueList(raw.slides, parseDeckSlide, DECK_LIMITS.slides)
  // Slides that failed to parse are gone by now, so a deck with nothing but bad ones is refused
  // like an empty one.
  if (slides.length === 0) return null
  return {
    id: raw.id,
    name: trimmedText(raw.name, DECK_LIMITS.name),
    source: raw.source === 'pdf' ? 'pdf' : 'custom',
    slides,
    updatedAt: cutText(raw.updatedAt, 40),
  }
}

/** The lines, in reading order, are for the views that show a slide as text: the phone and the stage page. */
export function deckSlideToSlide({ id, label, design, notes, duration }: DeckSlide): Slide {
  // A text one pixel higher comes first even from the far right, since x only settles equal y. The
  // limit counts lines after the split, not texts.
  const lines = design.elements
    .filter((element) => element.kind === 'text')
    .filter(({ text }) => text.trim())
    .toSorted((a, b) => a.box.y - b.box.y || a.box.x - b.box.x)
    .flatMap(({ text }) => text.split('\n'))
    .slice(0, PLAYLIST_LIMITS.linesPerSlide)
  return compact({ id, label, lines, kind: 'design', design, notes, duration })
}

export const deckSlides = (deck: SlideDeck): Slide[] => deck.slides.map(deckSlideToSlide)
