import type { CSSProperties } from 'react'
import type { TextTransform } from '#core/themes/theme.ts'
import type { RunStyle } from './model.ts'

/** Hinted glyphs have other widths on every screen, and the operator's screen measures for the projector. */
export const TEXT_RENDERING = 'geometricPrecision'

export function applyTextTransform(text: string, transform: TextTransform): string {
  if (transform === 'uppercase') return text.toUpperCase()
  return transform === 'lowercase' ? text.toLowerCase() : text
}

export const cssFont = (style: RunStyle, px: number): string =>
  `${style.fontStyle ?? 'normal'} ${style.fontWeight} ${px}px ${style.fontFamily}`

export function runStyle(style: RunStyle, fontSize: number | string = style.fontSize): CSSProperties {
  return {
    fontFamily: style.fontFamily,
    fontSize,
    fontWeight: style.fontWeight,
    fontStyle: style.fontStyle ?? 'normal',
    color: style.color,
    lineHeight: style.lineHeight,
    letterSpacing: `${style.letterSpacing}em`,
    textTransform: style.textTransform,
    textShadow: style.shadow ?? 'none',
    textRendering: TEXT_RENDERING,
    // Each paragraph runs in the direction of its own first letter, and a reference inside it has no say in that.
    unicodeBidi: 'plaintext',
    opacity: style.opacity ?? 1,
  }
}
