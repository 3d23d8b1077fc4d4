/*
 * Checks how section labels are recognized, and how blocks of text become stored sections with
 * keys and an order in which they are sung. The order is compared as a string of keys, so repeats
 * and omissions show.
 */
import { expect, test } from 'vitest'
import { blockStructure, labelledBlocks } from './section-builder.ts'
import { recognizeSectionLabel } from './section-label.ts'

test.each<readonly [string, unknown]>([
  ['Strofa #2', { kind: 'verse', number: 2, code: false }],
  ['[Verse 2b:]', { kind: 'verse', number: 2, code: false }],
  ['(Rit.)', { kind: 'chorus', code: false }],
  ['Pré-refrão', { kind: 'pre-chorus', code: false }],
  ['i1', { kind: 'intro', number: 1, code: true }],
  ['C', { kind: 'chorus', code: true }],
  ...['c', 'I', 'Be', 'x1', 'Verse 1.', 'Pre Chorus', '[Chorus]:'].map((text) => [text, undefined] as const),
])('the label %s', (text, match) => {
  // toEqual ignores undefined properties, so a label without a number may leave it out or hold
  // undefined.
  expect(recognizeSectionLabel(text)).toEqual(match)
})

test('a repeated block is stored once, and different blocks of one name get keys of their own', () => {
  // The unlabelled "c" becomes the second verse. The last "a" has the words of the first verse and
  // is sung as v1 again, while "Bridge" has no lines and is dropped.
  const { sections, verseOrder } = blockStructure(
    'V1\na\n\nChorus\nb\n\nc\n\nChorus\nb\n\nChorus\nd\n\nVerse 1\ne\n\nVerse 1\nf\n\nBridge\n\na',
  )
  expect(sections.map(({ key, label }) => `${key} ${label}`)).toEqual([
    'v1 Verse 1',
    'c1 Chorus',
    'v2 Verse 2',
    'c2 Chorus',
    'v1-2 Verse 1',
    'v1-3 Verse 1',
  ])
  expect(verseOrder.join(' ')).toBe('v1 c1 v2 c1 c2 v1-2 v1-3 v1')
})

test.each([
  ['keys, labels and lone letters', ['V1A', 'Solo', 'c', 'C', 'Refrain', 'x9'], 'v1a o1 c1 c1 c1'],
  ['a verse written in parts', ['v1', 'c1'], 'v1a v1b c1'],
  ['nothing known: the reading order, a translation not sung again', ['b'], 'v1a v1b c1 o1'],
])('a verse order of %s', (_, order, sung) => {
  // No block has the bare key v1, so an order naming it gets both lettered parts. The Italian
  // chorus shares the key c1 with its original and adds nothing to the order.
  const blocks = [
    { label: 'Verse 1', key: 'v1a', text: 'a' },
    { label: 'Verse 1', key: 'v1b', text: 'b' },
    { label: 'Chorus', text: 'c' },
    { label: 'Solo', text: 'd' },
    { label: 'Chorus', lang: 'it', text: 'c' },
  ]
  expect(labelledBlocks(blocks, order).verseOrder.join(' ')).toBe(sung)
})
