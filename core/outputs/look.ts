/*
 * Holds the look of an output: visible layers, theme override, mask and the settings special to
 * stage and lower-third outputs. The normalisers accept unknown input and build new records from
 * known fields only. A bad setting falls back on its own without spoiling its neighbours, except
 * in a mask, where one bad number discards the whole rectangle.
 */
import { CANVAS_HEIGHT, CANVAS_WIDTH, type Rect } from '../canvas.ts'
import { validId } from '../ids.ts'
import { asRecord, clampNumber, isFiniteNumber, oneOf, optionalBoolean } from '../parse.ts'
import { LAYER_NAMES, type LayerName } from '../show/snapshot.ts'

export const OUTPUT_LAYERS = LAYER_NAMES
export type OutputLayer = LayerName
export type OutputLayerVisibility = Record<OutputLayer, boolean>

export const STAGE_LAYOUTS = ['split', 'stacked'] as const
export type StageLayoutKind = (typeof STAGE_LAYOUTS)[number]

export interface StageLook {
  showCurrent: boolean
  showNext: boolean
  showClock: boolean
  showTimer: boolean
  /** Null picks the running timer. */
  timerId: string | null
  showNotes: boolean
  showMessage: boolean
  showChords: boolean
  layout: StageLayoutKind
}

export const DEFAULT_STAGE_LOOK: Readonly<StageLook> = {
  showCurrent: true,
  showNext: true,
  showClock: true,
  showTimer: true,
  timerId: null,
  showNotes: true,
  showMessage: true,
  showChords: false,
  layout: 'split',
}

export const LOWER_THIRD_KEYS = ['green', 'blue', 'magenta', 'black', 'none'] as const
export type LowerThirdKey = (typeof LOWER_THIRD_KEYS)[number]

export const LOWER_THIRD_KEY_COLORS: Record<LowerThirdKey, string> = {
  green: '#00b140',
  blue: '#0047bb',
  magenta: '#ff00ff',
  black: '#000000',
  none: 'transparent',
}

export interface LowerThirdLook {
  /** The colour around the band, for the mixer's chroma key. */
  key: LowerThirdKey
  position: 'top' | 'bottom'
  /**
   * 0 to 1 once normalised.
   */
  bandOpacity: number
  showTitle: boolean
  maxLines: number
}

export const DEFAULT_LOWER_THIRD_LOOK: Readonly<LowerThirdLook> = {
  key: 'green',
  position: 'bottom',
  bandOpacity: 0.75,
  showTitle: true,
  maxLines: 2,
}

export interface OutputLook {
  layers: OutputLayerVisibility
  themeOverrideId: string | null
  /** The part of the canvas that the output shows; null is all of it. */
  mask: Rect | null
  stage?: StageLook
  lowerThird?: LowerThirdLook
}

/**
 * A function, not a constant, so that each output owns its `layers` record.
 */
export const defaultLook = (): OutputLook => ({
  layers: normalizeLayers({}),
  themeOverrideId: null,
  mask: null,
})

export function normalizeLayers(value: unknown): OutputLayerVisibility {
  const input = asRecord(value)
  // Only a literal `false` hides a layer. A missing flag means visible, so a saved look that lacks
  // a layer still shows it.
  const flags = OUTPUT_LAYERS.map((layer) => [layer, input[layer] !== false])
  return Object.fromEntries(flags) as OutputLayerVisibility
}

/** Null for a mask that would hide nothing or show less than a pixel. */
export function normalizeMask(rect: unknown): Rect | null {
  const input = asRecord(rect)
  // A mask has no sensible default for a single side, so all four must be finite numbers; the
  // string '1' is refused.
  if (![input.x, input.y, input.w, input.h].every(isFiniteNumber)) return null
  const x = clampNumber(input.x, 0, CANVAS_WIDTH, 0)
  const y = clampNumber(input.y, 0, CANVAS_HEIGHT, 0)
  // The size is limited by what the clamped corner leaves, so x and y must come first. On a canvas
  // 1920 wide, x 1000 with w 5000 gives w 920.
  const w = clampNumber(input.w, 0, CANVAS_WIDTH - x, 0)
  const h = clampNumber(input.h, 0, CANVAS_HEIGHT - y, 0)
  // Full width and height imply that x and y are 0, because any offset would have reduced the
  // size.
  const whole = w === CANVAS_WIDTH && h === CANVAS_HEIGHT
  return whole || w < 1 || h < 1 ? null : { x, y, w, h }
}

export function normalizeStageLook(value: unknown): StageLook {
  const input = asRecord(value)
  // The parameter type admits only the `show…` fields, which are all booleans. `??` keeps an
  // explicit false, where `||` would turn it back into the default.
  const flag = (name: keyof StageLook & `show${string}`) =>
    optionalBoolean(input[name]) ?? DEFAULT_STAGE_LOOK[name]
  return {
    showCurrent: flag('showCurrent'),
    showNext: flag('showNext'),
    showClock: flag('showClock'),
    showTimer: flag('showTimer'),
    timerId: validId(input.timerId) ?? null,
    showNotes: flag('showNotes'),
    showMessage: flag('showMessage'),
    showChords: flag('showChords'),
    layout: oneOf(STAGE_LAYOUTS, input.layout, DEFAULT_STAGE_LOOK.layout),
  }
}

export function normalizeLowerThirdLook(value: unknown): LowerThirdLook {
  const input = asRecord(value)
  const defaults = DEFAULT_LOWER_THIRD_LOOK
  // `maxLines` is clamped before it is rounded and both limits are whole, so the result stays
  // within 1 to 4: 9 gives 4, 0.4 gives 1 and 2.5 gives 3. Any position but 'top' means bottom.
  return {
    key: oneOf(LOWER_THIRD_KEYS, input.key, defaults.key),
    position: input.position === 'top' ? 'top' : 'bottom',
    bandOpacity: clampNumber(input.bandOpacity, 0, 1, defaults.bandOpacity),
    showTitle: optionalBoolean(input.showTitle) ?? defaults.showTitle,
    maxLines: Math.round(clampNumber(input.maxLines, 1, 4, defaults.maxLines)),
  }
}
