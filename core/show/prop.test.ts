/*
 * Checks single props, which are refused without the content that their kind needs and otherwise
 * completed with defaults, and then the reading of a whole list.
 */
import { expect, test } from 'vitest'
import { HASH } from './fixtures/running-order.ts'
import { DEFAULT_PROP, parsePropDef, parseProps } from './prop.ts'

test.each<[string, object, object | null]>([
  ['qr', { text: '  ' }, null],
  ['image', { hash: '../x' }, null],
  ['banner', {}, null],
  ['image', { hash: HASH, text: 'x', color: 'red', anchor: 'middle' }, { hash: HASH }],
  ['text', { hash: HASH, text: ` ${'t'.repeat(600)}` }, { text: 't'.repeat(500) }],
  [
    'clock',
    { size: 0, fontSize: 60.5, opacity: 0, color: '#AABBCC', backdrop: false },
    { size: 2, fontSize: 61, opacity: 0.1, color: '#aabbcc', backdrop: false },
  ],
])('%s prop (%#)', (kind, raw, parsed) => {
  // A row names only what differs from the defaults; a null row makes the whole expectation null.
  const expected = parsed && { id: 'p', name: '', kind, ...DEFAULT_PROP, ...parsed }
  expect(parsePropDef({ id: 'p', kind, ...raw })).toStrictEqual(expected)
})

test('the library keeps the first 50 props that stand, and of an id the first', () => {
  const clocks = Array.from({ length: 60 }, (_, index) => ({ id: `p${index}`, kind: 'clock' }))
  // Of these 62 entries, the junk and the second p0 take no place under the cap, so the last one
  // kept is p49.
  const props = parseProps([{ id: 'p0', kind: 'clock', name: 'First' }, 'junk', ...clocks])
  expect([props.length, props[0]?.name, props.at(-1)?.id]).toEqual([50, 'First', 'p49'])
})
