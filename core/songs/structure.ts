/*
 * Turns a song's sections and verse order into slides. Sections are grouped by key, the first
 * language paired with one translation, then laid out in sung order, and each entry becomes a
 * slide whose id is built from the song id and its position.
 */
import { compact } from '../parse.ts'
import type { Slide } from '../slide.ts'
import { ENGLISH_LABELS, relabelSection } from './section-labels.ts'
import type { SongSection } from './song.ts'

export interface SongStructure {
  /** In document order; a key occurs once per language. */
  sections: SongSection[]
  verseOrder: string[]
}

export interface SungSection {
  key: string
  label: string
  lines: string[]
  secondaryLines?: string[]
}

const MAX_ID_STEM = 100

/**
 * The index keeps a repeated chorus apart from its first showing. "a/b.c" at 2 gives "abc-2", and
 * a song id with no usable character gives "x-2".
 */
export const songSlideId = (songId: string, index: number): string =>
  `${songId.replace(/[^\w-]/g, '').slice(0, MAX_ID_STEM) || 'x'}-${index}`

/** A verse order that names no section with lines counts as absent. */
export function sungOrder({ sections, verseOrder }: SongStructure, labels = ENGLISH_LABELS): SungSection[] {
  const byKey = new Map<string, { first: SongSection; translation?: SongSection }>()
  for (const section of sections) {
    if (section.lines.length === 0) continue
    const group = byKey.get(section.key)
    // Only the first section in another language becomes the translation; a further language or a
    // repeat in the same one is passed over.
    if (!group) byKey.set(section.key, { first: section })
    else if (section.lang !== group.first.lang) group.translation ??= section
  }
  // A key named twice gives its section twice, and an unknown key gives nothing.
  const ordered = verseOrder.flatMap((key) => byKey.get(key) ?? [])
  return (ordered.length > 0 ? ordered : [...byKey.values()]).map(({ first, translation }) =>
    compact({
      key: first.key,
      label: relabelSection(first, labels),
      lines: first.lines,
      secondaryLines: translation?.lines,
    }),
  )
}

export const structureToSlides = (
  structure: SongStructure,
  songId: string,
  labels = ENGLISH_LABELS,
): Slide[] =>
  sungOrder(structure, labels).map(({ label, lines, secondaryLines }, index) =>
    compact({ id: songSlideId(songId, index), label, lines, secondaryLines }),
  )
