/*
 * Checks the arithmetic for cropping, aligning, resizing, snapping and reordering boxes. The first
 * two tables call the functions while the tables themselves are being built, so an exception there
 * stops the whole file and not just one case. Their tests then only compare the finished results.
 */
import { expect, test } from 'vitest'
import type { Rect } from '../canvas.ts'
import { cropBox, cropOf, imageRectInBox, imageRectOf } from './crop.ts'
import { alignBox, clampBox, reorderStep, reorderToEnd, resizeBox } from './geometry.ts'
import { type Snapped, snapMove, snapResize } from './snap.ts'

const box = (x: number, y: number, w: number, h: number): Rect => ({ x, y, w, h })
/**
 * The sides are 2 to 1, so a locked resize to a width of 250 must give a height of 125.
 */
const B = box(100, 100, 200, 100)
const FRAME = box(100, 100, 400, 200)
/**
 * Sticks out of FRAME by 100 pixels on the left and on the right, and shares its top and bottom.
 */
const IMAGE = box(0, 100, 600, 200)

// In the row for a locked side, the height grows from 100 to 150 and the extra 50 is split, so y
// goes from 100 to 75. In the row for a derived side, 16 * 17 / 1920 is about 0.14, which is
// raised to 1.
test.for<[string, Rect, Rect]>([
  ['a small box is raised and kept on the canvas', clampBox(box(1910, -500, 10, 10)), box(1904, 0, 16, 16)],
  ['halves round upwards', clampBox(box(-2.5, -0.4, 20.5, 20)), box(-2, 0, 21, 20)],
  ['a locked corner follows the larger factor', resizeBox(B, 'se', 50, 0, true), box(100, 100, 250, 125)],
  ['the opposite corner stays', resizeBox(B, 'nw', -50, 0, true), box(50, 75, 250, 125)],
  ['a locked side stays centred', resizeBox(B, 'e', 100, 0, true), box(100, 75, 300, 150)],
  ['a locked top stays centred', resizeBox(B, 'n', 0, -100, true), box(0, 0, 400, 200)],
  ['an edge stops before the other', resizeBox(B, 'w', 500, 9), box(284, 100, 16, 100)],
  ['a derived side never vanishes', resizeBox(box(0, 0, 1920, 17), 'e', -5000, 0, true), box(0, 8, 16, 1)],
  ['centred on the canvas', alignBox(B, 'centerH'), box(860, 100, 200, 100)],
  ['at the bottom of a frame', alignBox(B, 'bottom', FRAME), box(100, 200, 200, 100)],
  ['contain', imageRectInBox(box(0, 0, 400, 200), 'contain', 1000, 1000), box(100, 0, 200, 200)],
  ['cover', imageRectInBox(box(0, 0, 400, 200), 'cover', 1000, 1000), box(0, -100, 400, 400)],
  ['an image without a size', imageRectInBox(B, 'cover', 0, 0), B],
  ['a crop gives its image back', imageRectOf(FRAME, cropOf(FRAME, IMAGE)), IMAGE],
  ["a crop stops at the image's edge", cropBox(FRAME, IMAGE, 'w', -200, 0), box(0, 100, 500, 200)],
  ['and at the far edges', cropBox(FRAME, IMAGE, 'se', 900, 900), box(100, 100, 500, 200)],
])('%s', ([, actual, expected]) => {
  expect(actual).toEqual(expected)
})

// In the first row the box's centre is at y 550, exactly 10 from the canvas's 540. In the last,
// the right edge would go from 968 to 960 and leave a width of 10, so the top's snap to 0 is
// dropped as well.
test.for<[string, Snapped, Rect, string[]]>([
  [
    'margin and centre; 10 counts',
    snapMove(box(103, 500, 200, 100), []),
    box(96, 490, 200, 100),
    ['x96', 'y540'],
  ],
  ['11 does not', snapMove(box(107, 501, 200, 100), []), box(107, 501, 200, 100), []],
  [
    'a box beats the margin',
    snapMove(box(91, 300, 200, 100), [box(36, 700, 50, 50)]),
    box(86, 300, 200, 100),
    ['x86'],
  ],
  [
    'the left edge wins a tie',
    snapMove(box(304, 300, 652, 100), [box(200, 700, 100, 50)]),
    box(300, 300, 652, 100),
    ['x300'],
  ],
  ['only dragged edges', snapResize(box(3, 50, 950, 300), 'ne', []), box(3, 54, 957, 296), ['x960', 'y54']],
  ['never too small', snapResize(box(950, 3, 18, 300), 'ne', []), box(950, 3, 18, 300), []],
])('snapping: %s', ([, snapped, expected, guides]) => {
  expect(snapped.box).toEqual(expected)
  expect(snapped.guides.map(({ axis, pos }) => axis + pos)).toEqual(guides)
})

// Capitals are the selected ids, and true moves them towards the end of the string. In "aBCd" both
// B and C pass d and keep their own order.
test.for([
  ['aBCd', reorderStep, true, 'adBC'],
  ['AB', reorderStep, true, 'AB'],
  ['aBcD', reorderStep, false, 'BaDc'],
  ['AbC', reorderToEnd, true, 'bAC'],
  ['AbC', reorderToEnd, false, 'ACb'],
] as const)('reordering the capitals of %s', ([before, reorder, forwards, after]) => {
  const elements = before.split('').map((id) => ({ id }))
  const moved = reorder(elements, new Set(before.match(/[A-Z]/g)), forwards)
  expect(moved.map(({ id }) => id).join('')).toBe(after)
})
