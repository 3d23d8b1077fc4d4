import { compact } from '../parse.ts'
import type { Slide } from '../slide.ts'

/** A repeat within an item carries its library slide's id, a dot and its count: "chorus.2". */
export const baseId = (id: string): string => id.replace(/\.\d+$/, '')

export function withUniqueIds(sequence: readonly Slide[]): Slide[] {
  const counts = new Map<string, number>()
  return sequence.map((slide) => {
    const base = baseId(slide.id)
    const count = (counts.get(base) ?? 0) + 1
    counts.set(base, count)
    return { ...slide, id: count === 1 ? base : `${base}.${count}` }
  })
}

/** The first slide of each label and text. */
export function distinctSections(slides: readonly Slide[]): Slide[] {
  const sections = new Map<string, Slide>()
  for (const slide of slides) {
    const key = `${slide.label}\0${slide.lines.join('\n')}`
    if (!sections.has(key)) sections.set(key, slide)
  }
  return [...sections.values()]
}

export const sameOrder = (a: readonly Slide[], b: readonly Slide[]): boolean =>
  a.length === b.length && a.every((slide, index) => slide.id === b[index]?.id)

/** Duration and media options belong to the service, never to the library song. */
const asEntry = (slide: Slide, entry: Slide | undefined): Slide =>
  compact({ ...slide, id: entry?.id ?? slide.id, duration: entry?.duration, media: entry?.media })

/** An item in the song's order follows an edit whole; an arranged one keeps its sequence and takes the new words. */
export function refreshSongSlides(
  itemSlides: readonly Slide[],
  before: readonly Slide[],
  after: readonly Slide[],
): Slide[] {
  if (sameOrder(itemSlides, before)) {
    const entries = new Map(itemSlides.map((entry) => [entry.id, entry]))
    return after.map((slide) => asEntry(slide, entries.get(slide.id)))
  }
  const known = new Set([...before, ...itemSlides].map(({ id }) => baseId(id)))
  return itemSlides.flatMap((entry) => {
    const base = baseId(entry.id)
    const index = after.findIndex(({ id }) => id === base)
    const slide = after[index]
    if (!slide) return []
    // New slides right under it with its label were cut off it: without them half of a chorus would be missing.
    const following = after.slice(index + 1)
    const end = following.findIndex(({ id, label }) => known.has(id) || label !== slide.label)
    const cutOff = end === -1 ? following : following.slice(0, end)
    const repeat = entry.id.slice(base.length)
    return [
      asEntry(slide, entry),
      ...cutOff.map((part) => ({ ...asEntry(part, undefined), id: part.id + repeat })),
    ]
  })
}
