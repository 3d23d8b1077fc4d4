/*
 * Checks that the test image passes the slide parser unchanged, carries no deckId, and has its
 * bars and circle centred on the canvas.
 */
import { expect, test } from 'vitest'
import { parseSlides } from '#core/slide.ts'
import { testPatternItem } from './test-pattern.ts'

test('the test image reaches the outputs as it was made, with its bars in the middle', () => {
  const item = testPatternItem('Test image', 'Is the circle round?')
  expect(parseSlides(item.slides)).toEqual(item.slides)
  expect(item).not.toHaveProperty('deckId')
  expect(item.slides).toMatchObject([
    { label: 'Test image', lines: ['Calvesta Orvanta', 'Is the circle round?'] },
  ])
  const boxes = item.slides[0]?.design?.elements.map(({ box }) => box)
  expect(boxes).toHaveLength(12)
  // First bar, last bar, circle. Six widths of 229 after 159 give 1533, so the indices depend on
  // the drawing order.
  expect([boxes?.[0], boxes?.[6], boxes?.[9]]).toEqual([
    { x: 159, y: 420, w: 229, h: 240 },
    { x: 1533, y: 420, w: 229, h: 240 },
    { x: 700, y: 280, w: 520, h: 520 },
  ])
})
