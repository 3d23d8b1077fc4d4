/*
 * Checks the conversion to straight alpha on hand-worked pixels, then checks on random ones that
 * its two code paths agree.
 */
import { randomBytes } from 'node:crypto'
import { expect, test } from 'vitest'
import { unpremultiplyBgra } from './unpremultiply.ts'

/**
 * Pairs of painted and expected pixels, alpha last. At alpha 128, 100 becomes 100 * 255 / 128 =
 * 199; alpha 0 and 255 change nothing.
 */
const PIXELS = [
  [
    [50, 100, 25, 128],
    [100, 199, 50, 128],
  ],
  [
    [10, 20, 30, 255],
    [10, 20, 30, 255],
  ],
  [
    [9, 9, 9, 0],
    [9, 9, 9, 0],
  ],
  [
    [25, 0, 51, 50],
    [127, 0, 255, 50],
  ],
  [
    [1, 2, 0, 2],
    [128, 255, 0, 2],
  ],
] as const

// Offset 1 breaks the alignment to four bytes, which forces the byte path.
test.each([0, 1])('converts a frame that starts at byte %i of its memory', (offset) => {
  const memory = Uint8Array.from([
    ...Array<number>(offset).fill(0),
    ...PIXELS.flatMap(([painted]) => painted),
  ])
  expect([...unpremultiplyBgra(memory.subarray(offset))]).toEqual(PIXELS.flatMap(([, straight]) => straight))
})

test('word by word and byte by byte, a large frame comes out the same', () => {
  const shifted = randomBytes(1 + 321 * 200 * 4).subarray(1)
  // The conversion works in place, so the second run needs its own copy.
  const aligned = Buffer.from(shifted)
  expect(unpremultiplyBgra(aligned).equals(unpremultiplyBgra(shifted))).toBe(true)
})
