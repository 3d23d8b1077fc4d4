// Where a floating panel stands, in pixels of the viewport.

export const ANCHOR_GAP = 6
/**
 * The least distance kept from the window's edges, and also part of the room that a side must
 * offer.
 */
export const VIEWPORT_MARGIN = 8
const TOOLTIP_GAP = 8

export type AnchorAlign = 'start' | 'center' | 'end'
export type AnchorSide = 'bottom' | 'top' | 'right'
export type TooltipSide = AnchorSide | 'left'

type AnchorRect = Pick<DOMRect, 'top' | 'bottom' | 'left' | 'right' | 'width'>
type Size = Pick<DOMRect, 'width' | 'height'>
/**
 * In the order of the first three parameters of both compute functions.
 */
export type Geometry = [anchor: AnchorRect, panel: Size, viewport: Size]

/** An element, or a point such as the pointer. */
export interface AnchorLike {
  getBoundingClientRect(): AnchorRect
}

export interface AnchoredPosition {
  top: number
  left: number
  /** The panel opens above its anchor. */
  up: boolean
  anchorWidth: number
}

const OPPOSITE = { top: 'bottom', bottom: 'top', left: 'right', right: 'left' } as const

/** The preferred side, unless the panel does not fit there and the opposite side has more room. */
function chooseSide(anchor: AnchorRect, panel: Size, viewport: Size, side: TooltipSide, gap: number) {
  const room = {
    top: anchor.top,
    bottom: viewport.height - anchor.bottom,
    left: anchor.left,
    right: viewport.width - anchor.right,
  }
  // The margin counts as well as the gap: a panel 300 high with a gap of 6 needs 314.
  const need = (side === 'top' || side === 'bottom' ? panel.height : panel.width) + gap + VIEWPORT_MARGIN
  // Both comparisons are strict, so equal room keeps the preferred side. Where neither side fits,
  // the roomier one wins.
  return need > room[side] && room[OPPOSITE[side]] > room[side] ? OPPOSITE[side] : side
}

/**
 * Works on either axis: `from` and `to` are the anchor's edges, `extent` the panel's size.
 * Centring 120 on an anchor from 400 to 432 gives 356.
 */
function aligned(from: number, to: number, extent: number, align: AnchorAlign): number {
  return { start: from, center: (from + to - extent) / 2, end: to - extent }[align]
}

/**
 * The wanted corner before any limit, so it may lie outside the viewport. `align` acts only along
 * the edge that the panel stands against: `left` for top and bottom, `top` for left and right.
 */
function beside(anchor: AnchorRect, panel: Size, side: TooltipSide, align: AnchorAlign, gap: number) {
  const top = aligned(anchor.top, anchor.bottom, panel.height, align)
  const left = aligned(anchor.left, anchor.right, panel.width, align)
  return {
    top: { top: anchor.top - gap - panel.height, left },
    bottom: { top: anchor.bottom + gap, left },
    left: { top, left: anchor.left - gap - panel.width },
    right: { top, left: anchor.right + gap },
  }[side]
}

/**
 * The margin at the start is applied last and so wins when the panel is too large: 700 in a
 * viewport of 600 gives at most -108, which becomes 8, and the overflow goes to the far end.
 */
const keepInside = (wanted: number, extent: number, viewport: number): number =>
  Math.max(VIEWPORT_MARGIN, Math.min(wanted, viewport - extent - VIEWPORT_MARGIN))

export function computeAnchoredPosition(
  anchor: AnchorRect,
  panel: Size,
  viewport: Size,
  align: AnchorAlign = 'start',
  side: AnchorSide = 'bottom',
): AnchoredPosition {
  const chosen = chooseSide(anchor, panel, viewport, side, ANCHOR_GAP)
  const wanted = beside(anchor, panel, chosen, align, ANCHOR_GAP)
  let top = keepInside(wanted.top, panel.height, viewport.height)
  // Above or below, a panel goes along when its anchor scrolls out of the window.
  if (chosen === 'top') top = Math.max(VIEWPORT_MARGIN, wanted.top)
  // Drops the upper limit but keeps the lower one. With the anchor's bottom at -50 the panel goes
  // to -44 rather than staying at 8, while one that overflows the bottom is still pulled up.
  if (chosen === 'bottom') top = Math.min(wanted.top, top)
  const left = keepInside(wanted.left, panel.width, viewport.width)
  return { top, left, up: chosen === 'top', anchorWidth: anchor.width }
}

/**
 * Unlike a panel, a tooltip is held inside on both axes even when its anchor has left the window.
 * The returned side can differ from the one asked for.
 */
export function computeTooltipPosition(
  anchor: AnchorRect,
  bubble: Size,
  viewport: Size,
  side: TooltipSide = 'top',
  gap = TOOLTIP_GAP,
): { top: number; left: number; side: TooltipSide } {
  const chosen = chooseSide(anchor, bubble, viewport, side, gap)
  const wanted = beside(anchor, bubble, chosen, 'center', gap)
  return {
    top: keepInside(wanted.top, bubble.height, viewport.height),
    left: keepInside(wanted.left, bubble.width, viewport.width),
    side: chosen,
  }
}
