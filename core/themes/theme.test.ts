/*
 * Checks that raw animation settings are repaired field by field against the defaults and limits.
 */
import { expect, test } from 'vitest'
import { DEFAULT_BACKGROUND_ANIMATION, normalizeBackgroundAnimation } from './theme.ts'

const grey = (length: number) => Array<string>(length).fill('#111111')

// Invalid colours go before the rest are counted: "red" is dropped, then six greys are cut to
// five. A single colour is too few and brings back the default set.
test.each([
  [undefined, {}],
  [{ colors: grey(1), style: 'spin', cycleSeconds: 5 }, { cycleSeconds: 20 }],
  [
    { colors: ['red', ...grey(6)], cycleSeconds: 600 },
    { colors: grey(5), cycleSeconds: 180 },
  ],
  [
    { colors: ['#AABBCC', '#aabbcc80', '#000000'], style: 'aurora', cycleSeconds: 25.5 },
    { colors: ['#AABBCC', '#000000'], style: 'aurora', cycleSeconds: 25.5 },
  ],
])('animated background %#', (raw, fields) => {
  expect(normalizeBackgroundAnimation(raw)).toEqual({ ...DEFAULT_BACKGROUND_ANIMATION, ...fields })
})
