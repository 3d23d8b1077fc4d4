/*
 * Runs the two placement functions on plain numbers, without a page. Each row gives an anchor, a
 * panel size and a preference, and the expected figures follow from the gaps and the viewport
 * margin in placement.ts. The rows cover both the choice of a side and the pull back inside the
 * viewport.
 */
import { expect, test } from 'vitest'
import { computeAnchoredPosition, computeTooltipPosition } from './placement.ts'

/**
 * Derives `right` and `bottom` from the size, so that a row can't contradict itself.
 */
const rect = (left: number, top: number, width: number, height: number) => ({
  left,
  top,
  width,
  right: left + width,
  bottom: top + height,
})

// Rows hold the anchor, the panel's width and height, align, side, then top, left and up. In
// "flipped above" the panel needs 300 + 6 + 8 = 314, but only 800 - 730 = 70 is left below against
// 700 above, so its top is 700 - 6 - 300 = 394.
test.for([
  ['below', rect(100, 100, 80, 30), [200, 150], 'start', 'bottom', [136, 100, false]],
  ['flipped above', rect(100, 700, 80, 30), [200, 300], 'start', 'bottom', [394, 100, true]],
  ['flipped below', rect(100, 50, 80, 30), [200, 300], 'center', 'top', [86, 40, false]],
  [
    'pulled up, as equal room never flips',
    rect(100, 385, 80, 30),
    [200, 500],
    'start',
    'bottom',
    [292, 100, false],
  ],
  ['pinned to the top', rect(100, 500, 80, 30), [200, 700], 'start', 'bottom', [8, 100, true]],
  ['inside the right edge', rect(950, 100, 40, 30), [240, 100], 'start', 'bottom', [136, 752, false]],
  ['inside the left edge', rect(2, 100, 40, 30), [240, 100], 'end', 'bottom', [136, 8, false]],
  ['flush right', rect(500, 100, 100, 30), [200, 100], 'end', 'bottom', [136, 400, false]],
  ['beside', rect(8, 300, 44, 44), [320, 200], 'start', 'right', [300, 58, false]],
  ['beside, flush with the bottom', rect(8, 700, 44, 44), [320, 200], 'end', 'right', [544, 58, false]],
  ['beside, inside the bottom edge', rect(8, 700, 44, 44), [320, 600], 'start', 'right', [192, 58, false]],
  ['flipped to the left', rect(900, 100, 44, 44), [320, 100], 'start', 'right', [100, 574, false]],
] as const)('a panel stands %s', ([, anchor, [width, height], align, side, [top, left, up]]) => {
  const position = computeAnchoredPosition(
    anchor,
    { width, height },
    { width: 1000, height: 800 },
    align,
    side,
  )
  expect(position).toEqual({ top, left, up, anchorWidth: anchor.width })
})

// The bubble is 120 by 30 in a window of 800 by 600. Beside the anchor at 590 it would be centred
// at 580, and the lower margin pulls it up to 600 - 30 - 8 = 562.
test.for([
  [rect(400, 300, 32, 32), 'top', { top: 262, left: 356, side: 'top' }],
  [rect(400, 300, 32, 32), 'right', { top: 301, left: 440, side: 'right' }],
  [rect(0, 300, 32, 32), 'top', { top: 262, left: 8, side: 'top' }],
  [rect(780, 300, 20, 32), 'bottom', { top: 340, left: 672, side: 'bottom' }],
  [rect(10, 590, 32, 10), 'right', { top: 562, left: 50, side: 'right' }],
  [rect(400, 4, 32, 32), 'top', { top: 44, left: 356, side: 'bottom' }],
  [rect(760, 300, 32, 32), 'right', { top: 301, left: 632, side: 'left' }],
  [rect(4, 300, 32, 32), 'left', { top: 301, left: 44, side: 'right' }],
] as const)('a tooltip at %o that prefers the %s', ([anchor, side, position]) => {
  expect(
    computeTooltipPosition(anchor, { width: 120, height: 30 }, { width: 800, height: 600 }, side),
  ).toEqual(position)
})
