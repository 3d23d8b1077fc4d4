/*
 * Builds the decks, slides and elements that the editor starts from, each with a new id. A new
 * deck holds one slide with its title as a text, made by the same functions that serve single
 * slides and elements.
 */
import { CANVAS_HEIGHT, CANVAS_WIDTH, type Rect } from '#core/canvas.ts'
import type { DeckSlide, SlideDeck } from '#core/decks/deck.ts'
import {
  DEFAULT_DESIGN_BACKGROUND,
  DEFAULT_DESIGN_TEXT_STYLE,
  type DesignElement,
  type DesignElementKind,
} from '#core/decks/design.ts'
import { newId } from '../../utils/ids.ts'

/** These are projected content, not colours of the window. */
export const DESIGN_COLORS = {
  black: '#000000',
  white: '#ffffff',
  textFill: '#00000099',
  shape: '#2f66ff',
  invisible: '#00000000',
} as const

/**
 * On a canvas 1920 wide and 1080 high, a box of 1200 by 240 gets x 360 and y 420. A box larger
 * than the canvas gets a negative position.
 */
export const centred = (w: number, h: number): Rect => ({
  x: Math.round((CANVAS_WIDTH - w) / 2),
  y: Math.round((CANVAS_HEIGHT - h) / 2),
  w,
  h,
})

/** `value` is a text's text, an image's hash, a shape's name or a QR code's content. */
export function newElement(kind: DesignElementKind, value = ''): DesignElement {
  const id = newId('el')
  switch (kind) {
    case 'text':
      // The default style is spread into a new object, so that elements do not share one.
      return { id, kind, box: centred(1200, 240), text: value, style: { ...DEFAULT_DESIGN_TEXT_STYLE } }
    case 'image':
      return { id, kind, box: centred(800, 450), hash: value, fit: 'contain' }
    case 'shape': {
      // Any value other than "ellipse" gives a rectangle.
      const shape = value === 'ellipse' ? 'ellipse' : 'rect'
      return { id, kind, box: centred(600, 340), shape, fill: DESIGN_COLORS.shape }
    }
    case 'qr':
      return { id, kind, box: centred(360, 360), value, fg: DESIGN_COLORS.black, bg: DESIGN_COLORS.white }
    // The value is ignored for a clock.
    case 'clock': {
      const style = { ...DEFAULT_DESIGN_TEXT_STYLE, fontSize: 140 }
      return { id, kind, box: centred(600, 200), format: 'HH:mm', style }
    }
  }
}

/**
 * The background is copied, but the elements array is taken over as given.
 */
export function newSlide(label = '', elements: DesignElement[] = []): DeckSlide {
  return { id: newId('slide'), label, design: { background: { ...DEFAULT_DESIGN_BACKGROUND }, elements } }
}

export function newDeck(name: string, title: string): SlideDeck {
  const slides = [newSlide('', [newElement('text', title)])]
  return { id: newId('deck'), name, source: 'custom', slides, updatedAt: '' }
}
