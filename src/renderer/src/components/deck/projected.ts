// Saving holds every value to its limits. The editor shows the draft as it will be stored, so that nothing moves later.
import { type DeckSlide, deckSlideToSlide } from '#core/decks/deck.ts'
import { type DesignElement, parseDesignElement } from '#core/decks/design.ts'
import { oncePer } from '#core/once-per.ts'
import type { Slide } from '#core/slide.ts'
import { DESIGN_COLORS } from './defaults.ts'

export const projectedElement = oncePer((element: DesignElement) => parseDesignElement(element) ?? element)

/** The text with the id `typedId` leaves only its box fill: the inline editor shows its words. */
export function projectedSlide(slide: DeckSlide, typedId?: string): Slide {
  const elements = slide.design.elements
    .map(projectedElement)
    .map((element) =>
      element.id === typedId && element.kind === 'text'
        ? { ...element, style: { ...element.style, color: DESIGN_COLORS.invisible, shadow: false } }
        : element,
    )
  return deckSlideToSlide({ ...slide, design: { ...slide.design, elements } })
}
