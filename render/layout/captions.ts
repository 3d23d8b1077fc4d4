/*
 * Places the small text at the top or bottom edge of the canvas: a footer, or the reference of a
 * slide. Both go through one builder, which sets the box, padding and alignment from a spot and
 * the theme's look. `shrinkTextBox` then takes a finished caption and trims the slide's text box,
 * so that the two texts do not overlap.
 */
import { CANVAS_HEIGHT, CANVAS_WIDTH, type Rect } from '#core/canvas.ts'
import type { TextAlign } from '#core/decks/design.ts'
import type { SlideReference } from '#core/slide.ts'
import type { PresentationTheme, ReferencePlacement } from '#core/themes/theme.ts'
import type { TextElement } from '../elements.ts'
import type { RunStyle } from '../text/model.ts'
import { applyReferenceFormat, CAPTION_OPACITY, referenceStyle, referenceText } from './reference.ts'
import { type ThemeLook, themeLook } from './theme-look.ts'

const MARGIN = 16
export const CAPTION_SIZE_PX = 24
const LINE_HEIGHT = 1.2
const MIN_HEIGHT = 72
const PADDING_Y = 8
const CORNER_PADDING_X = 48

/** Without an alignment of its own a caption lines up with the slide's text. */
interface Spot {
  edge: 'top' | 'bottom'
  align?: TextAlign
}

/**
 * A placement that is not listed here gets no caption at all. `bottom` alone names no alignment,
 * so it also keeps the theme's side padding instead of the corner padding.
 */
const SPOTS: Partial<Record<ReferencePlacement, Spot>> = {
  bottom: { edge: 'bottom' },
  bottomLeft: { edge: 'bottom', align: 'left' },
  bottomCenter: { edge: 'bottom', align: 'center' },
  bottomRight: { edge: 'bottom', align: 'right' },
  topLeft: { edge: 'top', align: 'left' },
  topCenter: { edge: 'top', align: 'center' },
  topRight: { edge: 'top', align: 'right' },
}

function caption(
  id: string,
  text: string,
  style: RunStyle,
  { edge, align }: Spot,
  look: ThemeLook,
): TextElement {
  // At 24 px a line needs 29 + 16 = 45, so the minimum of 72 applies; the box starts to grow at
  // font sizes above about 46 px.
  const h = Math.max(MIN_HEIGHT, Math.ceil(style.fontSize * LINE_HEIGHT) + 2 * PADDING_Y)
  return {
    id,
    kind: 'text',
    role: 'caption',
    box: { x: 0, y: edge === 'top' ? MARGIN : CANVAS_HEIGHT - h - MARGIN, w: CANVAS_WIDTH, h },
    frame: {
      ...look.frame,
      align: align ?? look.frame.align,
      verticalAlign: edge,
      padding: { x: align ? CORNER_PADDING_X : look.frame.padding.x, y: PADDING_Y },
      minScale: 0.5,
    },
    blocks: [{ role: 'primary', lines: [text], style: { ...style, lineHeight: LINE_HEIGHT } }],
  }
}

export function footerElement(
  footer: string,
  theme: PresentationTheme,
  look = themeLook(theme),
): TextElement {
  const style: RunStyle = {
    ...look.primary,
    fontSize: CAPTION_SIZE_PX,
    fontWeight: 400,
    letterSpacing: 0,
    textTransform: 'none',
    opacity: CAPTION_OPACITY,
  }
  return caption('footer', footer, style, { edge: 'bottom' }, look)
}

/** Null unless the theme puts references at an edge. */
export function referenceCaption(
  reference: SlideReference,
  theme: PresentationTheme,
  look = themeLook(theme),
): TextElement | null {
  const spot = SPOTS[theme.referencePlacement ?? 'bottom']
  if (!spot) return null
  const text = applyReferenceFormat(referenceText(reference), theme.referenceFormat)
  return caption('reference', text, referenceStyle(theme, look.primary, CAPTION_SIZE_PX), spot, look)
}

/** The box's padding may lie over a caption, its text never. */
export function shrinkTextBox(box: Rect, { box: taken }: TextElement, look: ThemeLook): Rect {
  const padding = look.frame.padding.y
  // The half of the canvas a caption starts in tells which edge it belongs to.
  if (taken.y < CANVAS_HEIGHT / 2) {
    // A caption ending at 88 and a box at 40 with padding 20 overlap by 28: the box moves to 68
    // and its text starts at 88.
    const overlap = taken.y + taken.h - (box.y + padding)
    return overlap > 0 ? { ...box, y: box.y + overlap, h: Math.max(1, box.h - overlap) } : box
  }
  // The bottom edge moves to the caption's top plus the padding, so the text area ends exactly
  // where the caption begins.
  return box.y + box.h - padding > taken.y ? { ...box, h: Math.max(1, taken.y + padding - box.y) } : box
}
