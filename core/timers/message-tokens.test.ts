/*
 * Checks which placeholders in a message are recognised, what they expand to at a fixed moment,
 * and how timer ids are removed for saving.
 */
import { expect, test } from 'vitest'
import {
  expandMessageTokens,
  hasMessageTokens,
  hasSessionTimerTokens,
  timerToken,
  toPortableTimerTokens,
} from './message-tokens.ts'
import { makeTimer, startTimerAt } from './timer.ts'

/**
 * Built from local parts, so the clock reads 09:05 in whatever time zone the test runs.
 */
const now = new Date(2025, 0, 15, 9, 5, 7).getTime()
const stopped = makeTimer('t1', { name: '', mode: 'countdown', durationMs: 60_000, targetTime: null })
/**
 * Started 15 seconds ago with 60 to go, so it shows 0:45. A plain "{timer}" prefers it to the
 * stopped one listed before it.
 */
const running = startTimerAt({ ...stopped, id: 't2' }, now - 15_000)

test.each([
  ['Ends in {timer}', [stopped, running], 'Ends in 0:45'],
  ['{timer}', [stopped], '1:00'],
  ['{timer}', [], '--:--'],
  [
    '{clock} · {timer:t1}{timer:t1} · {timer:gone} · {other}',
    [running, stopped],
    '09:05 · 1:001:00 · --:-- · {other}',
  ],
])('%s', (text, timers, expanded) => {
  expect(hasMessageTokens(text)).toBe(true)
  expect(expandMessageTokens(text, timers, now)).toBe(expanded)
})

test('anything else in braces stays as typed', () => {
  // An id may have 128 characters, so 129 leave the token as plain text.
  const text = `{Clock} {timer:} {timer: t1} {clock:t1} ${timerToken('t'.repeat(129))}`
  expect([text, '', null, undefined].filter(hasMessageTokens)).toEqual([])
  expect(expandMessageTokens(text, [stopped], now)).toBe(text)
})

test('a saved message names no timer of this run', () => {
  const text = `{clock} ${timerToken('t2')} {timer} ${timerToken('a-b')}`
  const portable = toPortableTimerTokens(text)
  expect(portable).toBe('{clock} {timer} {timer} {timer}')
  expect([text, portable].map(hasSessionTimerTokens)).toEqual([true, false])
})
