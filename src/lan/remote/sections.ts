import type { Slide } from '#core/slide.ts'

/** "Verse 1 (2)" is the second page of "Verse 1". Empty for a slide without a section. */
export const sectionOf = (slide: Slide | undefined): string =>
  (slide?.label ?? '').replace(/\(\d+\)\s*$/, '').trim()

/** Each section with its first slide, in order. None when there would be nothing to choose. */
export function sectionsOf(slides: readonly Slide[]): [name: string, first: Slide][] {
  const sections = new Map<string, Slide>()
  for (const slide of slides) {
    const name = sectionOf(slide)
    if (name && !sections.has(name)) sections.set(name, slide)
  }
  return sections.size > 1 ? [...sections] : []
}
