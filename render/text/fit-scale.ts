import type { Size } from './model.ts'

export interface FitOptions {
  minScale: number
  maxScale?: number
  precision?: number
  maxSteps?: number
}

/** Content may be this many pixels larger than its box, since layout rounds. */
export const FIT_TOLERANCE = 0.5
const SMALLEST_SCALE = 0.05

/** The largest scale at which the content fits the box, or the smallest allowed one. */
export function fitScale(
  measure: (scale: number) => Size,
  box: Size,
  { minScale, maxScale = 1, precision = 0.005, maxSteps = 14 }: FitOptions,
): number {
  const fits = (scale: number) => {
    const { width, height } = measure(scale)
    return height <= box.height + FIT_TOLERANCE && width <= box.width + FIT_TOLERANCE
  }
  let low = Math.min(maxScale, Math.max(SMALLEST_SCALE, minScale))
  let high = maxScale
  if (fits(high)) return high
  if (!fits(low)) return low
  for (let step = 0; step < maxSteps && high - low > precision; step++) {
    const middle = (low + high) / 2
    if (fits(middle)) low = middle
    else high = middle
  }
  return low
}
