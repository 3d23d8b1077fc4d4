/*
 * Checks the two ways of choosing a timer against three timers, of which at most one runs. The
 * stage falls back when its chosen timer is gone, while the screen must find exactly the timer its
 * layer names.
 */
import { expect, test } from 'vitest'
import { initialSnapshot } from '../show/snapshot.ts'
import type { Timer } from '../timers/timer.ts'
import { pickStageTimer, resolveScreenTimer } from './timer-choice.ts'

const timers = (running?: string) => ['a', 'b', 'c'].map((id) => ({ id, running: id === running }) as Timer)

test.each([
  { showTimer: true, timerId: 'c', running: 'b', shown: 'c' },
  { showTimer: true, timerId: 'deleted', running: 'b', shown: 'b' },
  { showTimer: true, timerId: null, running: undefined, shown: 'a' },
  { showTimer: false, timerId: 'c', running: 'b', shown: undefined },
])('the stage shows $shown for the choice $timerId while $running runs', ({ running, shown, ...look }) => {
  expect(pickStageTimer(timers(running), look)?.id).toBe(shown)
})

test('the screen shows the timer of its layer and never another', () => {
  // Optional chaining turns a null result into undefined, hence the undefined entries expected
  // below.
  const shown = (timer: { id: string } | null) =>
    resolveScreenTimer({ layers: { ...initialSnapshot().layers, timer }, timers: timers('a') })?.id
  expect([shown({ id: 'b' }), shown({ id: 'deleted' }), shown(null)]).toEqual(['b', undefined, undefined])
})
