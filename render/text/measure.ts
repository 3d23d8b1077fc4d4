/*
 * Measures text widths on a canvas and caches them by font and text. While a font is still
 * loading, the width in its fallback is returned but not cached, and the load is watched once.
 * When a face arrives, the generation grows at once and the listeners are called a little later,
 * so that they can measure again. Without a canvas, widths are estimated from the number of code
 * points.
 */
import { FONT_SIZE_RE, type FontLoad, forgetFontReadiness, pendingFontLoads } from './font-readiness.ts'
import type { MeasureText } from './model.ts'
import { TEXT_RENDERING } from './run-style.ts'
import { countCodePoints } from './wrap.ts'

const MAX_CACHED_WIDTHS = 20_000
/** Fonts that arrive within this time cost one new pagination. */
const NOTICE_DELAY_MS = 30

const widthsByFont = new Map<string, Map<string, number>>()
let cachedWidths = 0

const listeners = new Set<() => void>()
const watchedLoads = new WeakSet<FontLoad>()
let notice: ReturnType<typeof setTimeout> | undefined

let generation = 0

/**
 * Undefined means that no context has been tried for yet, null that the attempt failed; the
 * difference keeps a failure from being repeated for every text.
 */
let context: CanvasRenderingContext2D | null | undefined
let contextFont = ''

export const approximateMeasure: MeasureText = (text, font) =>
  countCodePoints(text) * Number(FONT_SIZE_RE.exec(font)?.[1] ?? 16) * 0.55

function createContext(): CanvasRenderingContext2D | null {
  try {
    const created = document.createElement('canvas').getContext('2d')
    if (created) created.textRendering = TEXT_RENDERING
    return created
  } catch {
    return null
  }
}

function forgetWidths(): void {
  widthsByFont.clear()
  cachedWidths = 0
}

function rememberWidth(text: string, font: string, width: number): void {
  if (cachedWidths >= MAX_CACHED_WIDTHS) forgetWidths()
  const widths = widthsByFont.get(font) ?? new Map<string, number>()
  widthsByFont.set(font, widths.set(text, width))
  cachedWidths++
}

async function notifyAfter(load: FontLoad): Promise<void> {
  watchedLoads.add(load)
  // After a failed load the fallback stays, so no width changes and nobody is told.
  if (!(await load)) return
  generation++
  // Faces that arrive while a notice is waiting share it; one that comes later starts a new timer.
  notice ??= setTimeout(() => {
    notice = undefined
    for (const listener of listeners) listener()
  }, NOTICE_DELAY_MS)
}

/** A font that has not arrived yet is measured in its fallback; `onMeasureFontsLoaded` says when to measure again. */
export const domMeasureText: MeasureText = (text, font) => {
  const cached = widthsByFont.get(font)?.get(text)
  if (cached !== undefined) return cached
  if (context === undefined) context = createContext()
  if (!context) return approximateMeasure(text, font)

  const loads = pendingFontLoads(font, text)
  for (const load of loads) if (!watchedLoads.has(load)) void notifyAfter(load)
  if (font !== contextFont) context.font = contextFont = font
  const { width } = context.measureText(text)
  if (loads.length === 0) rememberWidth(text, font, width)
  return width
}

export function onMeasureFontsLoaded(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Grows whenever a font arrives or goes: what was laid out under a smaller number may break differently now. */
export const measureGeneration = (): number => generation

export function resetMeasureCache(): void {
  generation++
  forgetWidths()
  forgetFontReadiness()
  // Makes the next measurement set the context's font again, even if it is the same one.
  contextFont = ''
}
