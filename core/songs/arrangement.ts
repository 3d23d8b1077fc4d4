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
  const inItem = new Set(itemSlides.map(({ id }) => baseId(id)))
  const linesBefore = new Map(before.map(({ id, lines }) => [id, lines]))
  // An item from an old copy of the service may be older than the cut: then the entry still has all the words.
  function isCutOff({ id }: Slide, entry: Slide): boolean {
    const lines = linesBefore.get(id)
    return (
      !inItem.has(id) && (!lines || (lines.length > 0 && lines.every((line) => entry.lines.includes(line))))
    )
  }
  return itemSlides.flatMap((entry) => {
    const base = baseId(entry.id)
    const index = after.findIndex(({ id }) => id === base)
    const slide = after[index]
    if (!slide) return []
    // Without the slides that were cut off it, half of a chorus would be missing.
    const following = after.slice(index + 1)
    const end = following.findIndex((other) => other.label !== slide.label || !isCutOff(other, entry))
    const cutOff = end === -1 ? following : following.slice(0, end)
    const repeat = entry.id.slice(base.length)
    return [
      asEntry(slide, entry),
      ...cutOff.map((part) => ({ ...asEntry(part, undefined), id: part.id + repeat })),
    ]
  })
}
