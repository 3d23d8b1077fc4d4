/*
 * Checks how typed durations are read and which end time is proposed, with the edge cases on both
 * sides of each limit.
 */
import { expect, test } from 'vitest'
import { parseDurationInput } from './duration-input.ts'
import { nextQuarterHour } from './timer-specs.ts'

test.each([
  [['5:00', ' 5 ', '0:05:0'], 300_000],
  [['1:30:00', '90:00', '90'], 5_400_000],
  [['1440', '24:00:00'], 86_400_000],
  [['5:5'], 305_000],
  [['0:00', '1:75', '1:60:00', '25:00:00', '1441', 'abc', '5:', '1:2:3:4', '', '-5', '1.5', '1: 30'], null],
])('the durations %j', (texts, ms) => {
  expect(texts.map(parseDurationInput)).toEqual(texts.map(() => ms))
})

// At 10:10:00 the quarter is exactly five minutes off and still counts; one second later it does
// not. The last case crosses midnight.
test.each([
  ['10:07:30', '10:15'],
  ['10:10:00', '10:15'],
  ['10:10:01', '10:30'],
  ['23:56:00', '00:15'],
])('at %s the proposed end is %s', (time, proposed) => {
  expect(nextQuarterHour(new Date(`2026-01-15T${time}`).getTime())).toBe(proposed)
})
