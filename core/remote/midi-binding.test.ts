/*
 * Checks how raw MIDI bytes become a trigger, and how learning a trigger rearranges the rows of
 * bindings.
 */
import { expect, test } from 'vitest'
import { type MidiBinding, midiTrigger, withLearnt } from './midi-binding.ts'

// 191 is 0xBF, a controller on channel 15, and its number 255 is masked to 127. A missing third
// byte counts as 0, which is a release.
test.for<[number[], object | null]>([
  [[144, 60, 100], { kind: 'note', channel: 0, number: 60 }],
  [[191, 255, 1], { kind: 'cc', channel: 15, number: 127 }],
  [[144, 60, 0], null],
  [[179, 64, 0], null],
  [[128, 60, 64], null],
  [[144, 60], null],
])('the bytes %j', ([bytes, trigger]) => {
  expect(midiTrigger(Uint8Array.from(bytes))).toEqual(trigger)
})

test('after a learn the control belongs to one row, which keeps its place and its command', () => {
  const note = (number: number) => ({ kind: 'note', channel: 0, number }) as const
  const row = (id: string, number: number, cmd = 'take'): MidiBinding => ({
    id,
    ...note(number),
    cmd,
    payload: {},
  })
  // Row d shares number 3 with row c but sits on channel 1, so it survives when b learns the note.
  const rows = [row('a', 1), row('b', 2, 'clear'), row('c', 3), { ...row('d', 3), channel: 1 }]
  expect(withLearnt(rows, 'b', note(3))).toEqual([rows[0], row('b', 3, 'clear'), rows[3]])
  expect(withLearnt(rows, 'a', note(1))).toEqual(rows)
  expect(withLearnt(rows, 'new', note(1))).toEqual([...rows.slice(1), row('new', 1, 'next')])
})
