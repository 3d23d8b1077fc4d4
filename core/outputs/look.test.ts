/*
 * Pins how masks are fitted to the canvas and how unusable lower-third settings fall back.
 */
import { expect, test } from 'vitest'
import { DEFAULT_LOWER_THIRD_LOOK, normalizeLowerThirdLook, normalizeMask } from './look.ts'

// The third mask is pulled in to the full canvas and so counts as none; the fifth starts below the
// canvas, which leaves it no height.
test.each([
  [
    { x: 0, y: 540.5, w: 1920, h: 500 },
    { x: 0, y: 540.5, w: 1920, h: 500 },
  ],
  [
    { x: 1000, y: -5, w: 5000, h: 5000 },
    { x: 1000, y: 0, w: 920, h: 1080 },
  ],
  [{ x: -50, y: 0, w: 5000, h: 1080 }, null],
  [{ x: 0, y: 0, w: 0.5, h: 100 }, null],
  [{ x: 0, y: 2000, w: 100, h: 100 }, null],
  [{ x: '1', y: 0, w: 100, h: 100 }, null],
  [null, null],
])('the mask %j becomes %j', (mask, expected) => {
  expect(normalizeMask(mask)).toEqual(expected)
})

// The second value lists only the differences from the default, so `{}` means that every setting
// was refused.
test.each([
  [
    { maxLines: 9, key: 'none', position: 'top' },
    { maxLines: 4, key: 'none', position: 'top' },
  ],
  [
    { maxLines: 0.4, bandOpacity: -1, showTitle: false },
    { maxLines: 1, bandOpacity: 0, showTitle: false },
  ],
  [{ maxLines: 2.5 }, { maxLines: 3 }],
  [{ maxLines: '3', position: 'TOP', key: 'red', bandOpacity: Number.NaN, showTitle: 0 }, {}],
])('the lower-third look %j differs from the default by %j', (look, difference) => {
  expect(normalizeLowerThirdLook(look)).toEqual({ ...DEFAULT_LOWER_THIRD_LOOK, ...difference })
})
