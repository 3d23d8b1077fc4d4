/*
 * Translates a theme, whose sizes are percentages of the canvas width, into the pixel styles and
 * frame used for slide text. themeLook builds the primary style first and derives the secondary
 * from it, so a change to the first language carries over wherever the theme names nothing for the
 * second. Missing measurements come from FALLBACK_THEME field by field, not as a whole theme.
 */
import { CANVAS_WIDTH, type Rect } from '#core/canvas.ts'
import { clampNumber, isFiniteNumber } from '#core/parse.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { FULL_CANVAS_BOX, type TextRole } from '../elements.ts'
import { innerSize, type RunStyle, type Size, SYSTEM_FONT, type TextFrame } from '../text/model.ts'

/** What a theme means for slide text. */
export interface ThemeLook {
  box: Rect
  frame: TextFrame
  primary: RunStyle
  secondary: RunStyle
}

export const TEXT_SHADOW = '0 2px 20px rgba(0,0,0,0.8), 0 0 60px rgba(0,0,0,0.5)'

export const DEFAULT_MIN_SCALE = 0.6
/** The second language's size as a share of the first's, unless the theme names one. */
export const SECONDARY_SIZE = 0.7

export const FALLBACK_THEME: PresentationTheme = {
  id: 'fallback',
  name: '',
  background: '#000',
  backgroundType: 'color',
  fontFamily: SYSTEM_FONT,
  fontSize: 6.5,
  fontWeight: 600,
  fontColor: '#fff',
  lineHeight: 1.25,
  textAlign: 'center',
  textTransform: 'none',
  letterSpacing: 0.01,
  textShadow: true,
  paddingH: 10,
  paddingV: 8,
}

/**
 * Vertical measures use the width too: the fallback's paddingV of 8 is 153.6 px, and its fontSize
 * of 6.5 is 124.8 px.
 */
export const percentToPx = (percent: number): number => (percent / 100) * CANVAS_WIDTH

type Measurement = 'fontSize' | 'fontWeight' | 'lineHeight' | 'letterSpacing' | 'paddingH' | 'paddingV'

export function themeLook(theme: PresentationTheme): ThemeLook {
  // Themes are stored unchecked, and one missing number would put every word on a page of its own.
  const number = (field: Measurement) => (isFiniteNumber(theme[field]) ? theme : FALLBACK_THEME)[field]
  const primary: RunStyle = {
    fontFamily: theme.fontFamily,
    fontSize: percentToPx(number('fontSize')),
    fontWeight: number('fontWeight'),
    color: theme.fontColor,
    lineHeight: number('lineHeight'),
    letterSpacing: number('letterSpacing'),
    textTransform: theme.textTransform,
    shadow: theme.textShadow ? TEXT_SHADOW : null,
  }
  const { secondaryFontSize } = theme
  // With the fallback theme the second language gets 0.7 * 124.8 = 87.36 px and weight 600 - 100 =
  // 500; the derived weight never drops below 300. An empty font family or colour counts as unset.
  return {
    box: FULL_CANVAS_BOX,
    frame: {
      align: theme.textAlign,
      verticalAlign: theme.verticalAlign ?? 'center',
      padding: { x: percentToPx(number('paddingH')), y: percentToPx(number('paddingV')) },
      lineGap: 0.15,
      blockGap: 0.6,
      minScale: clampNumber(theme.minFontScale, 0.2, 1, DEFAULT_MIN_SCALE),
    },
    primary,
    secondary: {
      ...primary,
      fontFamily: theme.secondaryFontFamily || primary.fontFamily,
      fontSize: isFiniteNumber(secondaryFontSize)
        ? percentToPx(secondaryFontSize)
        : SECONDARY_SIZE * primary.fontSize,
      fontWeight: theme.secondaryFontWeight ?? Math.max(300, primary.fontWeight - 100),
      color: theme.secondaryFontColor || primary.color,
      opacity: 0.85,
    },
  }
}

/**
 * The space left for words once the frame's padding is taken off the box.
 */
export const textArea = (look: ThemeLook): Size => innerSize(look.box, look.frame)

/**
 * Both scripture types share one role; an unknown or missing type is 'body'.
 */
export function textRoleFor(itemType?: string): TextRole {
  if (itemType === 'song') return 'songText'
  return itemType === 'scripture' || itemType === 'scripture-bilingual' ? 'bibleText' : 'body'
}
