/*
 * Feeds raw lists to the two preset parsers and checks the cleaned result, the size limits and the
 * exact error for bad lists. One entry holds the fields of both kinds, so the same lists can go
 * through either parser.
 */
import { expect, test } from 'vitest'
import { parseMessagePresets, parseTimerPresets } from './presets.ts'

const entry = { id: 'a', mode: 'countup', text: 'Hello' }
const many = (length: number) => Array.from({ length }, (_, index) => ({ ...entry, id: `p${index}` }))

test('presets are normalised and keep their order', () => {
  expect(parseTimerPresets([{ id: 'b', name: ' End ', mode: 'toTime', targetTime: '09:45' }, entry])).toEqual(
    [
      { id: 'b', name: 'End', mode: 'toTime', durationMs: 0, targetTime: '09:45' },
      { id: 'a', name: '', mode: 'countup', durationMs: 0, targetTime: null },
    ],
  )
  expect(
    parseMessagePresets([
      { id: 'm2', text: 'z'.repeat(800), kind: 'stage' },
      { id: 'm1', text: ' Hello ', kind: 'lobby' },
    ]),
  ).toEqual([
    { id: 'm2', text: 'z'.repeat(500), kind: 'stage' },
    { id: 'm1', text: 'Hello', kind: 'audience' },
  ])
  // These are the longest lists accepted; the table below sends 51 and 101.
  expect([parseTimerPresets(many(50)).length, parseMessagePresets(many(100)).length]).toEqual([50, 100])
})

// In the fourth case the two equal ids come first, yet the bad countdown is reported, because
// entries are parsed before ids are compared.
test.each([
  ['Invalid timer presets', parseTimerPresets, 'x'],
  ['Invalid timer presets', parseTimerPresets, many(51)],
  ['Invalid timer preset id', parseTimerPresets, [{ ...entry, id: '../a' }]],
  ['Invalid timer preset', parseTimerPresets, [entry, entry, { id: 'b', mode: 'countdown' }]],
  ['Duplicate preset id', parseTimerPresets, [entry, entry]],
  ['Invalid message presets', parseMessagePresets, many(101)],
  ['Invalid message preset id', parseMessagePresets, [null]],
  ['Empty message preset', parseMessagePresets, [{ ...entry, text: '  ' }]],
])('%s', (message, parse, raw) => {
  // An Error makes toThrow compare the whole message, where a string would also match a longer
  // one.
  expect(() => parse(raw)).toThrow(new Error(message))
})
