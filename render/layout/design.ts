/*
 * Turns a SlideDesign into the flat list of stage elements that draws it. designElements puts the
 * background first and then appends the elements in the order of their array. Each element takes
 * its id, box and opacity from placedAs and the rest from the case for its kind. designRunStyle
 * serves text and clock alike, so a change there shows in both.
 */
import type { DesignElement, DesignElementOf, DesignTextStyle, SlideDesign } from '#core/decks/design.ts'
import { compact } from '#core/parse.ts'
import { backdropElement, FULL_BLEED, type Placed, type StageElement, type TextElement } from '../elements.ts'
import { type RunStyle, UNADORNED } from '../text/model.ts'
import { TEXT_SHADOW } from './theme-look.ts'

export function designRunStyle(style: DesignTextStyle): RunStyle {
  return {
    ...UNADORNED,
    fontFamily: style.fontFamily,
    fontSize: style.fontSize,
    fontWeight: style.fontWeight,
    fontStyle: style.italic ? 'italic' : 'normal',
    color: style.color,
    lineHeight: style.lineHeight,
    shadow: style.shadow ? TEXT_SHADOW : null,
  }
}

// The designer finds an element's picture in the page by this id.
const placedAs = ({ id, box, opacity = 1 }: DesignElement): Placed =>
  compact({ id: `d-${id}`, box, opacity: opacity < 1 ? opacity : undefined })

/**
 * Empty text still yields one empty line, since splitting '' gives ['']. Both gaps are 0, so lines
 * are spaced by the style's lineHeight alone.
 */
export function designText(element: DesignElementOf<'text'>): TextElement {
  const { align, verticalAlign, padding, minScale } = element.style
  return {
    ...placedAs(element),
    kind: 'text',
    role: 'body',
    frame: { align, verticalAlign, padding: { x: padding, y: padding }, lineGap: 0, blockGap: 0, minScale },
    blocks: [{ role: 'primary', lines: element.text.split('\n'), style: designRunStyle(element.style) }],
  }
}

function drawnAs(element: DesignElement): StageElement[] {
  const placed = placedAs(element)
  switch (element.kind) {
    case 'text': {
      // A filled text becomes two elements. The rectangle takes a suffixed id, d-t-fill for
      // element t, and the text keeps d-t, so the ids stay distinct and a lookup by the plain id
      // lands on the text.
      const { fill } = element.style
      const text = designText(element)
      return fill
        ? [{ ...placed, id: `${placed.id}-fill`, kind: 'shape', shape: 'rect', fill }, text]
        : [text]
    }
    case 'image': {
      const { kind, hash, fit, crop } = element
      return [{ ...placed, ...compact({ kind, hash, fit, crop }) }]
    }
    case 'shape': {
      const { kind, shape, fill, radius, stroke } = element
      return [{ ...placed, ...compact({ kind, shape, fill, radius: radius || undefined, stroke }) }]
    }
    case 'qr':
      return [{ ...placed, kind: 'qr', value: element.value, fg: element.fg, bg: element.bg }]
    case 'clock': {
      const { format, style } = element
      const { align, verticalAlign } = style
      return [{ ...placed, kind: 'clock', format, style: designRunStyle(style), align, verticalAlign }]
    }
    default:
      return []
  }
}

export function designElements({ background, elements }: SlideDesign): StageElement[] {
  const { color, hash, fit = 'contain' } = background
  const ground: StageElement[] = color === 'transparent' ? [] : [backdropElement('d-bg', color)]
  // The picture comes after the colour, which stays visible wherever 'contain' leaves bars.
  if (hash) ground.push({ id: 'd-bg-image', kind: 'image', hash, fit, ...FULL_BLEED })
  return [...ground, ...elements.flatMap(drawnAs)]
}
