/*
 * Defines a designed slide as a background and a stack of elements, and builds it from unknown
 * input. parseSlideDesign hands the entries to parseDesignElement, which needs a valid id, a box
 * with a size and content of a known kind. Where an essential is missing, such as an image's hash,
 * the element becomes null; other values are clamped or replaced by defaults. Options that do not
 * apply are left out instead of being stored as undefined.
 */
import { CANVAS_HEIGHT, CANVAS_WIDTH, type Rect } from '../canvas.ts'
import { parseColor } from '../color.ts'
import { isMediaHash, isValidId } from '../ids.ts'
import { DECK_LIMITS } from '../limits.ts'
import {
  asRecord,
  clampNumber,
  compact,
  cutText,
  isFiniteNumber,
  isPlainRecord,
  matches,
  oneOf,
  optionalBoolean,
  parseUniqueList,
  trimmedText,
  type UnknownRecord,
} from '../parse.ts'

export const MEDIA_FITS = ['contain', 'cover', 'fill'] as const
export type MediaFit = (typeof MEDIA_FITS)[number]

const TEXT_ALIGNS = ['left', 'center', 'right'] as const
export type TextAlign = (typeof TEXT_ALIGNS)[number]

const VERTICAL_ALIGNS = ['top', 'center', 'bottom'] as const
export type VerticalAlign = (typeof VERTICAL_ALIGNS)[number]

export interface DesignTextStyle {
  fontFamily: string
  fontSize: number
  fontWeight: number
  italic: boolean
  color: string
  align: TextAlign
  verticalAlign: VerticalAlign
  lineHeight: number
  shadow: boolean
  padding: number
  /** How far fitting may shrink the text. */
  minScale: number
  /** Fills the element's box behind the text. */
  fill?: string
}

/**
 * The kind decides which other fields exist. A new kind also needs a case in parseContent, or its
 * elements are rejected.
 */
type DesignContent =
  | { kind: 'text'; text: string; style: DesignTextStyle }
  /** `crop` is where the whole image is drawn, in fractions of the box; the box clips it. */
  | { kind: 'image'; hash: string; fit: MediaFit; crop?: Rect }
  | {
      kind: 'shape'
      shape: 'rect' | 'ellipse'
      fill: string
      radius?: number
      stroke?: { color: string; width: number }
    }
  | { kind: 'qr'; value: string; fg: string; bg: string }
  | { kind: 'clock'; format: 'HH:mm' | 'HH:mm:ss'; style: DesignTextStyle }

export type DesignElement = { id: string; box: Rect; opacity?: number } & DesignContent
export type DesignElementKind = DesignElement['kind']
/**
 * Narrows the union to one kind, so that DesignElementOf<'image'> has a hash and a fit.
 */
export type DesignElementOf<Kind extends DesignElementKind> = Extract<DesignElement, { kind: Kind }>

export interface DesignBackground {
  /** A hex colour, or "transparent". */
  color: string
  hash?: string
  fit?: MediaFit
}

export interface SlideDesign {
  background: DesignBackground
  /** Each is drawn over the ones before it. */
  elements: DesignElement[]
}

export const DEFAULT_DESIGN_BACKGROUND: Readonly<DesignBackground> = { color: '#000000' }

/**
 * Stands in field by field for whatever normalizeDesignTextStyle cannot use, so a style with one
 * bad value keeps its good ones.
 */
export const DEFAULT_DESIGN_TEXT_STYLE: Readonly<DesignTextStyle> = {
  fontFamily: 'system-ui, sans-serif',
  fontSize: 96,
  fontWeight: 700,
  italic: false,
  color: '#ffffff',
  align: 'center',
  verticalAlign: 'center',
  lineHeight: 1.2,
  shadow: true,
  padding: 16,
  minScale: 0.5,
}

/**
 * One character outside the set refuses the whole stack: "a; b" gives the default fonts. \w covers
 * ASCII only, so an accented font name fails too.
 */
const FONT_STACK_RE = /^[\w ,"'-]{1,200}$/
/** An element is at least this large, and this much of it stays on the canvas. */
const MIN_BOX = 8
/**
 * Counted in sides of the box, not in pixels.
 */
const MAX_CROP = 200

/**
 * Gives a complete style for any record, however little of it is usable; only fill may be absent.
 */
export function normalizeDesignTextStyle(raw: unknown): DesignTextStyle {
  const input = asRecord(raw)
  const defaults = DEFAULT_DESIGN_TEXT_STYLE
  // Weights end on whole hundreds, so 450 becomes 4.5, then 5, then 500. Italic needs an explicit
  // true, while a missing shadow takes the default, which is on.
  return compact({
    fontFamily: matches(FONT_STACK_RE, input.fontFamily) ? input.fontFamily : defaults.fontFamily,
    fontSize: Math.round(clampNumber(input.fontSize, 8, 600, defaults.fontSize)),
    fontWeight: Math.round(clampNumber(input.fontWeight, 100, 900, defaults.fontWeight) / 100) * 100,
    italic: input.italic === true,
    color: parseColor(input.color) ?? defaults.color,
    align: oneOf(TEXT_ALIGNS, input.align, defaults.align),
    verticalAlign: oneOf(VERTICAL_ALIGNS, input.verticalAlign, defaults.verticalAlign),
    lineHeight: clampNumber(input.lineHeight, 0.8, 3, defaults.lineHeight),
    shadow: optionalBoolean(input.shadow) ?? defaults.shadow,
    padding: Math.round(clampNumber(input.padding, 0, 200, defaults.padding)),
    minScale: clampNumber(input.minScale, 0.2, 1, defaults.minScale),
    fill: parseColor(input.fill),
  })
}

/**
 * The size must be given, but a missing x or y counts as 0.
 */
function parseBox(raw: unknown): Rect | null {
  const input = asRecord(raw)
  const w = clampNumber(input.w, MIN_BOX, 2 * CANVAS_WIDTH, Number.NaN)
  const h = clampNumber(input.h, MIN_BOX, 2 * CANVAS_HEIGHT, Number.NaN)
  // NaN survives the addition, so one check catches a missing width as well as a missing height.
  if (Number.isNaN(w + h)) return null
  // The lower bound depends on the width, so w has to be clamped first. With w 100, an x of -5000
  // becomes 8 - 100 = -92, which leaves 8 pixels in view.
  const x = clampNumber(input.x, MIN_BOX - w, CANVAS_WIDTH - MIN_BOX, 0)
  const y = clampNumber(input.y, MIN_BOX - h, CANVAS_HEIGHT - MIN_BOX, 0)
  // Adding 0 turns the -0 that rounding can give into 0.
  return { x: Math.round(x) + 0, y: Math.round(y) + 0, w: Math.round(w), h: Math.round(h) }
}

/**
 * All four numbers are needed; if one is missing the crop is undefined, but the image itself is
 * kept.
 */
function parseCrop(raw: unknown): Rect | undefined {
  const input = asRecord(raw)
  const offset = (value: unknown) => clampNumber(value, -MAX_CROP, MAX_CROP, Number.NaN)
  // A size must stay above zero, so 0 becomes 0.01, whereas an offset may be negative: -900
  // becomes -200.
  const size = (value: unknown) => clampNumber(value, 0.01, MAX_CROP, Number.NaN)
  const crop = { x: offset(input.x), y: offset(input.y), w: size(input.w), h: size(input.h) }
  return Object.values(crop).some(Number.isNaN) ? undefined : crop
}

function parseShape(input: UnknownRecord): DesignContent {
  const shape = input.shape === 'ellipse' ? 'ellipse' : 'rect'
  // Only a rect has corners to round. A radius of 0, the ellipse's included, ends as an absent
  // field.
  const radius = shape === 'rect' ? Math.round(clampNumber(input.radius, 0, 540, 0)) : 0
  const stroke = asRecord(input.stroke)
  // Rounding comes before the test for a stroke, so a width of 0.4 counts as 0 and gives none,
  // while 200 is cut to 100.
  const width = Math.round(clampNumber(stroke.width, 0, 100, 0))
  return compact({
    kind: 'shape',
    shape,
    fill: parseColor(input.fill) ?? '#ffffff',
    radius: radius || undefined,
    stroke: width > 0 ? { color: parseColor(stroke.color) ?? '#ffffff', width } : undefined,
  })
}

function parseContent(input: UnknownRecord): DesignContent | null {
  switch (input.kind) {
    case 'text':
      return {
        kind: 'text',
        text: cutText(input.text, DECK_LIMITS.text),
        style: normalizeDesignTextStyle(input.style),
      }
    case 'image': {
      // The hash is all that names the file, so there is no default to fall back on.
      if (!isMediaHash(input.hash)) return null
      const fit = oneOf(MEDIA_FITS, input.fit, 'contain')
      return compact({ kind: 'image', hash: input.hash, fit, crop: parseCrop(input.crop) })
    }
    case 'shape':
      return parseShape(input)
    case 'qr': {
      // Trimming comes before the check, so a value of nothing but spaces is refused as empty.
      const value = trimmedText(input.value, DECK_LIMITS.qr)
      if (!value) return null
      return {
        kind: 'qr',
        value,
        fg: parseColor(input.fg) ?? '#000000',
        bg: parseColor(input.bg) ?? '#ffffff',
      }
    }
    case 'clock': {
      const format = input.format === 'HH:mm:ss' ? 'HH:mm:ss' : 'HH:mm'
      return { kind: 'clock', format, style: normalizeDesignTextStyle(input.style) }
    }
    default:
      return null
  }
}

export function parseDesignElement(raw: unknown): DesignElement | null {
  if (!isPlainRecord(raw) || !isValidId(raw.id)) return null
  const box = parseBox(raw.box)
  const content = parseContent(raw)
  if (!box || !content) return null
  // An opacity of 1 or more is left out, as it means the same as none given; -1 is raised to 0.
  const opacity = isFiniteNumber(raw.opacity) && raw.opacity < 1 ? Math.max(0, raw.opacity) : undefined
  // Both parts are built afresh, so fields of raw that no parser reads do not get through.
  return { ...compact({ id: raw.id, box, opacity }), ...content }
}

/**
 * Any record gives a design, even an empty one, whose background is then black.
 */
export function parseSlideDesign(raw: unknown): SlideDesign | null {
  if (!isPlainRecord(raw)) return null
  const { color, hash, fit } = asRecord(raw.background)
  // Spreading false adds no keys, so the background has hash and fit together or neither; a fit
  // without a valid hash is dropped.
  return {
    background: {
      color: color === 'transparent' ? color : (parseColor(color) ?? DEFAULT_DESIGN_BACKGROUND.color),
      ...(isMediaHash(hash) && { hash, fit: oneOf(MEDIA_FITS, fit, 'contain') }),
    },
    elements: parseUniqueList(raw.elements, parseDesignElement, DECK_LIMITS.elements),
  }
}

/** The background's image first; repeats are kept. */
export function designMediaHashes({ background, elements }: SlideDesign): string[] {
  const images = elements.flatMap((element) => (element.kind === 'image' ? [element.hash] : []))
  return background.hash ? [background.hash, ...images] : images
}
