import type { DeckSlide } from '#core/decks/deck.ts'
import type { DesignElement } from '#core/decks/design.ts'
import { newElement, newSlide } from '../src/renderer/src/components/deck/defaults.ts'

/** Forty boxes in eight columns: shapes, and texts of which one must shrink to fit. */
export function fullSlide(seed: number): DeckSlide {
  const elements = Array.from({ length: 40 }, (_, index): DesignElement => {
    const element = index % 4 === 3 ? newElement('shape') : newElement('text', `Notice ${seed}.${index}`)
    if (element.kind === 'text' && index > 0) element.style.fontSize = 40
    return {
      ...element,
      box: { x: 40 + (index % 8) * 230, y: 40 + Math.floor(index / 8) * 200, w: 210, h: 180 },
    }
  })
  return newSlide('', elements)
}
