/*
 * Turns props into stage elements, each placed at its anchor on the canvas. Images and QR codes
 * are sized as a percentage of the canvas width, while text and clocks get a box estimated from
 * their characters, without measuring a font. sizedBox and offset then place that box, and ANCHORS
 * supplies the alignment for both the box and its content. A prop that lacks its picture or its QR
 * text yields nothing.
 */
import { CANVAS_HEIGHT, CANVAS_WIDTH, type Rect } from '#core/canvas.ts'
import type { TextAlign, VerticalAlign } from '#core/decks/design.ts'
import type { PropAnchor, PropDef } from '#core/show/prop.ts'
import { FULL_CANVAS_BOX, type StageElement } from '../elements.ts'
import { PLAIN_FONT, type RunStyle, UNADORNED } from '../text/model.ts'
import { BACKDROP_COLOR } from './overlays.ts'
import { percentToPx } from './theme-look.ts'

const MARGIN = 48
const MAX_LINES = 4
/**
 * Limits the width of the box, not the text: a line of 100 characters keeps them all and has to
 * wrap or shrink inside a box 60 columns wide. MAX_LINES, by contrast, does drop the lines after
 * the fourth.
 */
const MAX_COLUMNS = 60
/** The box of a text is estimated from its length, in em, and the text fitted into it. */
const COLUMN_WIDTH = 0.58
const ROW_HEIGHT = 1.25

const ANCHORS: Record<PropAnchor, { align: TextAlign; edge: VerticalAlign; position: string }> = {
  topLeft: { align: 'left', edge: 'top', position: 'left top' },
  topRight: { align: 'right', edge: 'top', position: 'right top' },
  bottomLeft: { align: 'left', edge: 'bottom', position: 'left bottom' },
  bottomRight: { align: 'right', edge: 'bottom', position: 'right bottom' },
  center: { align: 'center', edge: 'center', position: 'center' },
  full: { align: 'center', edge: 'center', position: 'center' },
}

/**
 * `room` is the canvas length minus the box length, so a box 322.4 wide on the right starts at
 * 1920 - 322.4 - 48 = 1549.6, rounded to 1550. Centring ignores the margin.
 */
function offset(side: TextAlign | VerticalAlign, room: number): number {
  if (side === 'center') return Math.round(room / 2)
  return side === 'left' || side === 'top' ? MARGIN : Math.round(room - MARGIN)
}

/** Only an image can fill the screen: everything else keeps its size and is centred. */
function sizedBox(anchor: PropAnchor, w: number, h: number): Rect {
  const { align, edge } = ANCHORS[anchor]
  return {
    x: offset(align, CANVAS_WIDTH - w),
    y: offset(edge, CANVAS_HEIGHT - h),
    w: Math.round(w),
    h: Math.round(h),
  }
}

export const anchorBox = (anchor: PropAnchor, w: number, h: number): Rect =>
  anchor === 'full' ? FULL_CANVAS_BOX : sizedBox(anchor, w, h)

/**
 * Text and clock share this path. `outer` is the whole box with the backdrop's margin, `box` the
 * inner part that holds the words.
 */
function writtenProp(prop: PropDef, id: string): StageElement[] {
  const { fontSize: px, opacity } = prop
  const margin = prop.backdrop ? Math.round(px * 0.45) : 0
  // A clock is measured by the sample '00:00', as wide as any HH:mm time in characters, so its box
  // doesn't change as time passes.
  const lines = prop.kind === 'clock' ? ['00:00'] : (prop.text ?? '').split('\n').slice(0, MAX_LINES)
  // At least one column, so that empty text doesn't get a box of zero width.
  const columns = Math.min(MAX_COLUMNS, Math.max(1, ...lines.map((line) => line.length)))
  // Capped at 1824 by 984, the canvas less a margin on each side, so even a huge font keeps the
  // box on screen.
  const outer = sizedBox(
    prop.anchor,
    Math.min(CANVAS_WIDTH - 2 * MARGIN, columns * px * COLUMN_WIDTH + 2 * margin),
    Math.min(CANVAS_HEIGHT - 2 * MARGIN, lines.length * px * ROW_HEIGHT + 2 * margin),
  )
  const box = { x: outer.x + margin, y: outer.y + margin, w: outer.w - 2 * margin, h: outer.h - 2 * margin }
  const { align } = ANCHORS[prop.anchor]
  const style: RunStyle = {
    ...UNADORNED,
    fontFamily: PLAIN_FONT,
    fontSize: px,
    fontWeight: 600,
    color: prop.color,
    lineHeight: 1.2,
    shadow: prop.backdrop ? null : '0 2px 8px rgba(0,0,0,0.6)',
  }
  const content: StageElement =
    prop.kind === 'clock'
      ? { id, box, opacity, kind: 'clock', format: 'HH:mm', style, align }
      : {
          id,
          box,
          opacity,
          kind: 'text',
          role: 'caption',
          frame: {
            align,
            verticalAlign: 'center',
            padding: { x: 0, y: 0 },
            lineGap: 0,
            blockGap: 0,
            minScale: 0.4,
          },
          blocks: [{ role: 'primary', lines, style }],
        }
  // Without a backdrop the margin is 0 and `outer` equals `box`. With one, the rectangle goes
  // before the content and has its own id.
  if (!prop.backdrop) return [content]
  const radius = Math.round(px * 0.35)
  return [
    { id: `${id}-bg`, box: outer, opacity, kind: 'shape', shape: 'rect', fill: BACKDROP_COLOR, radius },
    content,
  ]
}

function drawnAs(prop: PropDef): StageElement[] {
  const { anchor, opacity, hash, text } = prop
  const id = `prop-${prop.id}`
  switch (prop.kind) {
    case 'image': {
      const size = percentToPx(prop.size)
      // The height is capped at 1080 because the size is a share of the width: 80 percent is 1536
      // px wide, more than the canvas is high.
      const box = anchorBox(anchor, size, Math.min(CANVAS_HEIGHT, size))
      const fit = anchor === 'full' ? 'cover' : 'contain'
      return hash ? [{ id, box, opacity, kind: 'image', hash, fit, position: ANCHORS[anchor].position }] : []
    }
    case 'qr': {
      // Kept between 120 px and half the canvas width, so the code never exceeds 960 px a side and
      // fits the height.
      const side = Math.max(120, percentToPx(Math.min(prop.size, 50)))
      const box = sizedBox(anchor, side, side)
      return text ? [{ id, box, opacity, kind: 'qr', value: text, fg: '#000000', bg: '#ffffff' }] : []
    }
    case 'text':
    case 'clock':
      return writtenProp(prop, id)
  }
}

export const propElements = (props: readonly PropDef[]): StageElement[] => props.flatMap(drawnAs)
