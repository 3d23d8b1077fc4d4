// The views carry all of their styles themselves: they must look the same under any page's style sheet.
import type { CSSProperties } from 'react'
import type { Rect } from '#core/canvas.ts'
import type { Placed } from '../elements.ts'
import { SYSTEM_FONT } from '../text/model.ts'

/** Images and videos need the explicit size and the absent maximum. */
export const FILL = {
  position: 'absolute',
  left: 0,
  top: 0,
  width: '100%',
  height: '100%',
  maxWidth: 'none',
  boxSizing: 'border-box',
} as const satisfies CSSProperties

/** Shuts out what a card, a button or a dialog around the slide would hand down to its text. */
export const NO_INHERITANCE = {
  font: `400 16px/normal ${SYSTEM_FONT}`,
  direction: 'ltr',
  letterSpacing: 'normal',
  wordSpacing: 'normal',
  textAlign: 'left',
  textIndent: 0,
  textTransform: 'none',
  textShadow: 'none',
  whiteSpace: 'normal',
  textWrapStyle: 'auto',
  wordBreak: 'normal',
  overflowWrap: 'normal',
  hyphens: 'manual',
  tabSize: 8,
  WebkitFontSmoothing: 'antialiased',
  userSelect: 'none',
  pointerEvents: 'none',
} as const satisfies CSSProperties

export const COLUMN = { display: 'flex', flexDirection: 'column' } as const satisfies CSSProperties
export const CENTERED = { ...COLUMN, alignItems: 'center', justifyContent: 'center' } as const
export const ONE_LINE = { whiteSpace: 'nowrap', overflow: 'hidden', textOverflow: 'ellipsis' } as const
export const DIGITS = { whiteSpace: 'nowrap', fontVariantNumeric: 'tabular-nums' } as const

export const FLEX_ALIGN = {
  left: 'flex-start',
  top: 'flex-start',
  center: 'center',
  right: 'flex-end',
  bottom: 'flex-end',
} as const

export const boxStyle = ({ x, y, w, h }: Rect): CSSProperties => ({
  ...FILL,
  left: x,
  top: y,
  width: w,
  height: h,
})

/** A rectangle in parts of its parent: 1 for fractions, 100 for percent. */
export function relativeBoxStyle({ x, y, w, h }: Rect, whole: number): CSSProperties {
  const percent = (value: number) => `${(value * 100) / whole}%`
  return { ...FILL, left: percent(x), top: percent(y), width: percent(w), height: percent(h) }
}

export const placement = ({ box, bleed, opacity = 1 }: Placed): CSSProperties => ({
  ...(bleed ? FILL : boxStyle(box)),
  opacity,
})
