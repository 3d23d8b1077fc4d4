/*
 * Runs stepGesture once for each table row and compares the boxes in its action. A row holds a
 * gesture, the part of the travel that is not at rest, and the expected boxes.
 */
import { expect, test } from 'vitest'
import type { Rect } from '#core/canvas.ts'
import type { DesignElementOf } from '#core/decks/design.ts'
import { type Gesture, stepGesture, type Travel } from './gesture.ts'

const box = (x: number, y: number, w: number, h: number): Rect => ({ x, y, w, h })
const picture = (id: string, place: Rect): DesignElementOf<'image'> => ({
  id,
  kind: 'image',
  hash: '',
  fit: 'fill',
  box: place,
})

const a = picture('a', box(200, 200, 100, 100))
const b = picture('b', box(400, 200, 100, 100))
/**
 * Its left edge is a snap target: the outline of a and b spans 200 to 500, a dx of 195 brings its
 * right edge to 695, and the snap adds the missing 5 to both members.
 */
const other = picture('other', box(700, 700, 500, 100))
const both: Gesture = { kind: 'drag', moved: [a, b] }
/**
 * With a crop set, a resize does not snap: the right edge stays at 395, although b begins at 400.
 */
const cropped = { ...a, crop: box(0, 0, 2, 1) }

test.for<[string, Gesture, Partial<Travel>, Rect[]]>([
  ['a group snaps by its outline', both, { dx: 195 }, [box(400, 200, 100, 100), box(600, 200, 100, 100)]],
  ['but not to its own members', both, { dx: 4 }, [box(204, 200, 100, 100), box(404, 200, 100, 100)]],
  ['nor with Alt', both, { dx: 195, altKey: true }, [box(395, 200, 100, 100), box(595, 200, 100, 100)]],
  [
    'only the group stays on the canvas',
    both,
    { dx: -900 },
    [box(-284, 200, 100, 100), box(-84, 200, 100, 100)],
  ],
  [
    'Shift goes down on a tie',
    both,
    { dx: 30, dy: 30, shiftKey: true },
    [box(200, 230, 100, 100), box(400, 230, 100, 100)],
  ],
  [
    'a resize snaps',
    { kind: 'resize', element: a, handle: 'se' },
    { dx: 95, dy: 30 },
    [box(200, 200, 200, 130)],
  ],
  [
    'a cropped image keeps its ratio instead',
    { kind: 'resize', element: cropped, handle: 'se' },
    { dx: 95 },
    [box(200, 200, 195, 195)],
  ],
  [
    'a crop never snaps beyond its image',
    { kind: 'crop', element: a, handle: 'e', image: box(200, 200, 195, 100) },
    { dx: 300, altKey: true },
    [box(200, 200, 195, 100)],
  ],
  ['a pan changes the crop alone', { kind: 'pan', element: a, image: a.box }, { dx: -50 }, [a.box]],
])('%s', ([, gesture, travel, boxes]) => {
  const whole = { dx: 0, dy: 0, shiftKey: false, altKey: false, ...travel }
  // The gesture's own elements are left out by id, so `a` does not become a snap target for
  // `cropped`, which shares its id.
  const { action } = stepGesture(gesture, whole, [a, b, other], true)
  // A setCrop action carries a single box; the array lets both kinds be compared alike.
  expect(action.type === 'setBoxes' ? [...action.boxes.values()] : [action.box]).toEqual(boxes)
})
