import type { PresentationState } from '#core/show/state.ts'
import type { Slide } from '#core/slide.ts'

const visibleContent = ({ lines, secondaryLines = [], design }: Slide) =>
  design ? [lines, secondaryLines, design] : [lines, secondaryLines]

export const slideFrameKey = (slide: Slide): string =>
  `${slide.id}|${JSON.stringify([slide.kind ?? 'text', slide.mediaPath ?? '', ...visibleContent(slide)])}`

/** What the program shows. A picture or video keeps its key from one slide to the next, and so keeps playing. */
export function programSlide(state: Pick<PresentationState, 'layers'>): { key: string; slide: Slide } | null {
  const { media, slide: text } = state.layers
  if (media && !media.background) return { key: `media:${media.hash}`, slide: media.slide }
  if (!text) return null
  const { ref, slide } = text
  // Not the page's number: a verse written above it would play the transition from the slide to itself.
  return { key: `text:${ref.itemId}:${slide.id}:${JSON.stringify(visibleContent(slide))}`, slide }
}
