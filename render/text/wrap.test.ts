/*
 * Checks line counts, word widths and block heights, mostly with a measure that makes each
 * character 10 px wide, so that the expected numbers can be worked out by hand. The last test
 * covers the estimate used where no canvas can be made.
 */
import { expect, test } from 'vitest'
import { FALLBACK_THEME, themeLook } from '../layout/theme-look.ts'
import { approximateMeasure, domMeasureText } from './measure.ts'
import type { ReferencePlace, RunStyle, TextBlock } from './model.ts'
import { blockHeight, blocksHeight, countLines, wordWidth } from './wrap.ts'

const { frame, primary } = themeLook(FALLBACK_THEME)
const style: RunStyle = { ...primary, fontSize: 100, letterSpacing: 0 }
const tenEach = (text: string) => text.length * 10
const block = (lines: string[], fontSize = 100): TextBlock => ({
  role: 'primary',
  lines,
  style: { ...style, fontSize },
})

// The numbers are width, lead, trail and expected lines. With the no-break space, "bbbb ?" is one
// word of 60 px, and neither 40 + 10 + 60 nor 60 + 10 + 40 fits into 95, so there are three lines.
// A trail needs a space too: 50 + 10 + 40 fills 100 exactly, while 41 wraps.
test.each([
  ['a blank paragraph', ' \t', 100, 0, 0, 1],
  ['no room at all', 'aaa bbb', 0, 0, 0, 1],
  ['a hair too wide', 'aaaaa bbbb', 99.995, 0, 0, 1],
  ['too wide', 'aaaaa bbbb', 99.9, 0, 0, 2],
  ['a broken word leaves its rest on the last line', `${'a'.repeat(25)} bbbb`, 100, 0, 0, 3],
  ['what does not fit after that rest wraps', `${'a'.repeat(25)} bbbbb`, 100, 0, 0, 4],
  ['a broken word begins on a line of its own', `b ${'a'.repeat(25)}`, 100, 0, 0, 4],
  ['a no-break space', 'aaaa bbbb\u00a0? cccc', 95, 0, 0, 3],
  ['text without spaces fills the line it begins on', `a ${'你好。'.repeat(5)}`, 90, 0, 0, 2],
  ['a lead', 'aaaaa', 100, 50, 0, 2],
  ['a trail that fits', 'aaaaa', 100, 0, 40, 1],
  ['a trail that does not', 'aaaaa', 100, 0, 41, 2],
])('countLines: %s', (_what, text, width, lead, trail, lines) => {
  expect(countLines(text, style, 100, width, tenEach, lead, trail)).toBe(lines)
})

test('a word is measured as it is shown, with spacing after each code point', () => {
  const spaced: RunStyle = { ...style, textTransform: 'uppercase', letterSpacing: 0.1 }
  // Uppercase turns "ß" into "SS", which makes three code points of 20 × 0.55 = 11 px, each
  // followed by 0.1 × 20 = 2 px.
  expect(wordWidth('ß😀', spaced, 20, approximateMeasure)).toBeCloseTo(3 * 11 + 3 * 2)
})

// Two lines of 125 px and a gap of 15 make 265. The trail's 40 px do not fit after 80 + 10, so it
// adds a line; "above" adds a gap and 60 × 1.25 = 75.
test.each<[ReferencePlace, number]>([
  ['lead', 265],
  ['trail', 265 + 125],
  ['above', 265 + 15 + 75],
])('the height of two lines with a reference: %s', (place, height) => {
  const attachment = { place, text: 'Jn 3', style: { ...style, fontSize: 60 } }
  expect(blockHeight({ ...block(['a', 'bbbbbbbb']), attachment }, 1, 100, 0.15, tenEach)).toBeCloseTo(height)
})

test('the gap between blocks follows the first one that has lines', () => {
  expect(blocksHeight([block([])], frame, 1, 100, tenEach)).toBe(0)
  // The empty block of 500 px is passed over, so the gap of 24 comes from the 40 px block, and the
  // scale of 0.5 halves the whole sum.
  const blocks = [block([], 500), block(['a'], 40), block(['b'], 200)]
  expect(blocksHeight(blocks, frame, 0.5, 100, tenEach)).toBeCloseTo((50 + 24 + 250) / 2)
})

test('without a document, text is estimated', () => {
  expect(domMeasureText('abc', 'normal 400 20px serif')).toBeCloseTo(33)
  expect(domMeasureText('abc', 'serif')).toBeCloseTo(26.4)
})
