/*
 * Turns a value of unknown shape into a complete set of pane sizes, each a whole number of pixels
 * within its limits.
 */
import { asRecord, clampNumber } from '../parse.ts'

/** The pane sizes of the operator window, in pixels. */
export interface UiLayout {
  libraryWidth: number
  rightWidth: number
  serviceHeight: number
  serviceWidth: number
  thumbSize: number
}

export const DEFAULT_UI_LAYOUT: Readonly<UiLayout> = {
  libraryWidth: 340,
  rightWidth: 360,
  serviceHeight: 280,
  serviceWidth: 300,
  thumbSize: 220,
}

export const UI_LAYOUT_LIMITS = {
  libraryWidth: { min: 260, max: 640 },
  rightWidth: { min: 280, max: 640 },
  serviceHeight: { min: 160, max: 720 },
  serviceWidth: { min: 240, max: 520 },
  thumbSize: { min: 140, max: 420 },
} as const satisfies Record<keyof UiLayout, { min: number; max: number }>

export function normalizeUiLayout(raw: unknown): UiLayout {
  const input = asRecord(raw)
  const layout = { ...DEFAULT_UI_LAYOUT }
  // The copied defaults supply both the keys to visit and the fallbacks, so an unknown key in the
  // input is never copied. A `libraryWidth` of 100 is raised to 260.
  for (const pane of Object.keys(layout) as (keyof UiLayout)[]) {
    const { min, max } = UI_LAYOUT_LIMITS[pane]
    layout[pane] = Math.round(clampNumber(input[pane], min, max, layout[pane]))
  }
  return layout
}
