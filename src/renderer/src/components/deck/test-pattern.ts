/*
 * Builds a one-slide item for judging a screen: seven colour bars, two frames, a circle and two
 * lines of text. The elements are made afresh on each call, put on a new deck slide and converted
 * to the kind of slide a running order holds.
 */
import { PRODUCT_NAME } from '#core/brand/product.ts'
import type { Rect } from '#core/canvas.ts'
import { deckSlideToSlide } from '#core/decks/deck.ts'
import { DEFAULT_DESIGN_TEXT_STYLE, type DesignElement, type DesignTextStyle } from '#core/decks/design.ts'
import { CANVAS_RECT, SAFE_RECT } from '#core/decks/geometry.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { newId, newItemId } from '../../utils/ids.ts'
import { centred, DESIGN_COLORS, newSlide } from './defaults.ts'

const BAR_COLORS = ['#ffffff', '#ffe600', '#00e5ff', '#00d455', '#ff3df2', '#ff3030', '#2f66ff']
/**
 * Rounded down to whole pixels, so the bars meet without gaps; at 229 each, the seven take 1603.
 */
const BAR_WIDTH = Math.floor((SAFE_RECT.w - 120) / BAR_COLORS.length)
const BARS = centred(BAR_WIDTH * BAR_COLORS.length, 240)

/**
 * Takes the height and top of the whole band and shifts only x, so index 2 starts 458 to the right
 * of the first.
 */
const bar = (fill: string, index: number): DesignElement => ({
  id: newId('el'),
  kind: 'shape',
  shape: 'rect',
  box: { ...BARS, x: BARS.x + index * BAR_WIDTH, w: BAR_WIDTH },
  fill,
})

/**
 * The box is copied, so the element does not share the geometry constants passed in.
 */
const outline = (shape: 'rect' | 'ellipse', box: Rect, width: number): DesignElement => ({
  id: newId('el'),
  kind: 'shape',
  shape,
  box: { ...box },
  fill: DESIGN_COLORS.invisible,
  stroke: { color: DESIGN_COLORS.white, width },
})

const words = (text: string, box: Rect, style: Partial<DesignTextStyle>): DesignElement => ({
  id: newId('el'),
  kind: 'text',
  box,
  text,
  style: { ...DEFAULT_DESIGN_TEXT_STYLE, ...style },
})

/** The outer frame shows whether a screen cuts the picture, the circle whether it stretches it. */
const testPatternElements = (caption: string): DesignElement[] => [
  ...BAR_COLORS.map(bar),
  outline('rect', CANVAS_RECT, 6),
  outline('rect', SAFE_RECT, 2),
  outline('ellipse', centred(520, 520), 6),
  words(PRODUCT_NAME, { x: 260, y: 96, w: 1400, h: 150 }, { fontSize: 84 }),
  words(caption, { x: 160, y: 830, w: 1600, h: 160 }, { fontSize: 44, fontWeight: 500 }),
]

/** No deck of the library stands behind this item. */
export function testPatternItem(title: string, caption: string): ServiceItem {
  const slide = deckSlideToSlide(newSlide(title, testPatternElements(caption)))
  return { id: newItemId(), type: 'deck', title, slides: [slide] }
}
