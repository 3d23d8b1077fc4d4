/*
 * Feeds raw source names through normalising and naming together, covering removed characters,
 * collapsed spaces, the length cut and the fallback to product and output name.
 */
import { expect, test } from 'vitest'
import { ndiSourceName, normalizeNdiOptions } from './config.ts'

test.each([
  ['', 'Main (1)', 'Orvanta - Main 1'],
  ['  Lyrics   (left) ', 'Main', 'Lyrics left'],
  ['two\twords\n', 'Main', 'twowords'],
  [`${'x'.repeat(63)} cut here`, 'Main', 'x'.repeat(63)],
  ['()', 'Main', 'Orvanta - Main'],
])('the source name %j of the output %j is announced as %j', (sourceName, outputName, expected) => {
  expect(ndiSourceName(normalizeNdiOptions({ sourceName }), outputName, 'Orvanta')).toBe(expected)
})
