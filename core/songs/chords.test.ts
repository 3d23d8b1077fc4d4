/*
 * Checks how a chord line is split, writing each piece as chord, bar and text, with "null" where
 * no chord precedes the text.
 */
import { expect, test } from 'vitest'
import { chordSegments } from './chords.ts'

test.each([
  ['[G]Amazing [C]grace', ['G|Amazing ', 'C|grace']],
  ['Amazing [C]grace[D]', ['null|Amazing ', 'C|grace', 'D|']],
  ['[G][C]x', ['G|', 'C|x']],
  ['[Bridge chords here, not one] la []', ['null|[Bridge chords here, not one] la []']],
  ['', []],
])('the pieces of %j', (line, pieces) => {
  expect(chordSegments(line).map(({ chord, text }) => `${chord}|${text}`)).toEqual(pieces)
})
