import type { TextAlign, VerticalAlign } from '#core/decks/design.ts'
import type { TextTransform } from '#core/themes/theme.ts'

export interface RunStyle {
  fontFamily: string
  /** In canvas pixels. */
  fontSize: number
  fontWeight: number
  fontStyle?: 'normal' | 'italic'
  color: string
  /** A multiple of the font size. */
  lineHeight: number
  /** In em. */
  letterSpacing: number
  textTransform: TextTransform
  /** A CSS text shadow. */
  shadow: string | null
  opacity?: number
}

/** "lead" and "trail" stand in the first or last line; "above" and "below" are paragraphs of their own. */
export type ReferencePlace = 'lead' | 'trail' | 'above' | 'below'

export interface ReferenceAttachment {
  place: ReferencePlace
  text: string
  style: RunStyle
}

/** The text of one language. Each line is a paragraph that may wrap. */
export interface TextBlock {
  role: 'primary' | 'secondary'
  lines: readonly string[]
  style: RunStyle
  attachment?: ReferenceAttachment
}

export interface TextFrame {
  align: TextAlign
  verticalAlign: VerticalAlign
  /** Fitting never scales it. */
  padding: { x: number; y: number }
  /** Between the lines of a block, in units of its font size. */
  lineGap: number
  /** Between blocks, in units of the first one's font size. */
  blockGap: number
  minScale: number
}

export interface Size {
  width: number
  height: number
}

/** The width in pixels of a text in a CSS font shorthand. */
export type MeasureText = (text: string, font: string) => number

export const SYSTEM_FONT = 'system-ui, sans-serif'
/** For props, the stage display and the lower third. */
export const PLAIN_FONT = 'system-ui, -apple-system, "Segoe UI", Roboto, sans-serif'

export const UNADORNED = { letterSpacing: 0, textTransform: 'none', shadow: null } as const

export const hasLines = (block: TextBlock): boolean => block.lines.length > 0

/** What a frame's padding leaves of a box. */
export const innerSize = (box: { w: number; h: number }, { padding }: TextFrame): Size => ({
  width: Math.max(1, box.w - 2 * padding.x),
  height: Math.max(1, box.h - 2 * padding.y),
})
