import { HEX6_COLOR_RE } from '../color.ts'
import type { TextAlign, VerticalAlign } from '../decks/design.ts'
import { BACKGROUND_ANIMATION_LIMITS } from '../limits.ts'
import { asList, asRecord, clampNumber, matches } from '../parse.ts'

/** The placement picker lays them out in this order, four to a row. */
export const REFERENCE_PLACEMENTS = [
  'inlineEnd',
  'inlineStart',
  'lineBelow',
  'lineAbove',
  'bottom',
  'bottomLeft',
  'bottomCenter',
  'bottomRight',
  'topLeft',
  'topCenter',
  'topRight',
  'none',
] as const
export type ReferencePlacement = (typeof REFERENCE_PLACEMENTS)[number]
export type ReferenceFormat = 'plain' | 'parentheses' | 'dash'
export type TextTransform = 'none' | 'uppercase' | 'lowercase'
export type BackgroundAnimationStyle = 'flow' | 'aurora'

export interface BackgroundAnimation {
  style: BackgroundAnimationStyle
  colors: string[]
  cycleSeconds: number
}

/**
 * The look of text slides. Sizes and margins are percent of the canvas width.
 * The library stores a theme whole and checks only its id and name, so a reader must survive any other value.
 */
export interface PresentationTheme {
  id: string
  name: string
  /** A CSS colour or gradient. */
  background: string
  fontFamily: string
  fontSize: number
  fontWeight: number
  fontColor: string
  lineHeight: number
  /** In em. */
  letterSpacing: number
  textTransform: TextTransform
  textAlign: TextAlign
  textShadow: boolean
  paddingH: number
  paddingV: number
  backgroundType?: 'color' | 'image' | 'video' | 'animated'
  /** A media hash. */
  backgroundMedia?: string
  backgroundOpacity?: number
  backgroundAnimation?: BackgroundAnimation
  verticalAlign?: VerticalAlign
  /** How far fitting may shrink the text. */
  minFontScale?: number
  secondaryFontFamily?: string
  secondaryFontSize?: number
  secondaryFontWeight?: number
  secondaryFontColor?: string
  referencePlacement?: ReferencePlacement
  referenceFontSize?: number
  referenceColor?: string
  referenceFormat?: ReferenceFormat
  referenceItalic?: boolean
}

export const DEFAULT_BACKGROUND_ANIMATION: BackgroundAnimation = {
  style: 'flow',
  colors: ['#050a1e', '#1746c7', '#0f9d8a', '#6d28d9'],
  cycleSeconds: 40,
}

export function normalizeBackgroundAnimation(raw: unknown): BackgroundAnimation {
  const input = asRecord(raw)
  const { minColors, maxColors, minCycleSeconds, maxCycleSeconds } = BACKGROUND_ANIMATION_LIMITS
  const defaults = DEFAULT_BACKGROUND_ANIMATION
  const colors = asList(input.colors).filter((color) => matches(HEX6_COLOR_RE, color))
  return {
    style: input.style === 'aurora' ? 'aurora' : 'flow',
    colors: colors.length >= minColors ? colors.slice(0, maxColors) : [...defaults.colors],
    cycleSeconds: clampNumber(input.cycleSeconds, minCycleSeconds, maxCycleSeconds, defaults.cycleSeconds),
  }
}
