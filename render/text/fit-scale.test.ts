/*
 * Runs fitScale on content whose size is proportional to the scale, and checks both the result and
 * how many measurements it took.
 */
import { expect, test } from 'vitest'
import { fitScale } from './fit-scale.ts'

// A height of 150 meets the limit of 100.5 at 0.67. Both ends are tried first, then the range of
// 0.5 is halved seven times to 0.0039, below the precision of 0.005: nine measurements. At
// precision 0 the 14 steps run out, which makes 16.
test.each([
  ['fits as it is', { width: 100.5, height: 100.5 }, { minScale: 0.5 }, 1, 1],
  ['never fits', { width: 1, height: 900 }, { minScale: 0.5 }, 0.5, 2],
  ['stays legible', { width: 1, height: 90_000 }, { minScale: 0.01 }, 0.05, 2],
  ['is too high', { width: 1, height: 150 }, { minScale: 0.5 }, 0.67, 9],
  ['is too wide', { width: 201, height: 1 }, { minScale: 0.2, precision: 0 }, 0.5, 16],
])('content that %s', (_what, size, options, best, measurements) => {
  const tried: number[] = []
  const measure = (scale: number) => {
    tried.push(scale)
    return { width: size.width * scale, height: size.height * scale }
  }
  const scale = fitScale(measure, { width: 100, height: 100 }, options)
  expect(scale).toBeLessThanOrEqual(best)
  expect(scale).toBeGreaterThan(best - 0.005)
  expect(tried).toHaveLength(measurements)
})
