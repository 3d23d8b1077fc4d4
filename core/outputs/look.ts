import type { Rect } from '../canvas.ts'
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
