/*
 * Drives timers through start, pause, edit and reset at made-up times and compares what a screen
 * would show. The timer functions take the time as an argument and return new objects, so no test
 * waits or fakes a clock. The later tests cover targets by time of day, a daylight-saving night
 * and the wake-up times that the tick functions give.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { formatTimeOfDay, isTimerOverrun, timerDisplay, toTimeTargetMs } from './display.ts'
import { msToNextTick, tickPhasesMs } from './phases.ts'
import {
  applyTimerSpec,
  makeTimer,
  parseTimerSpec,
  pauseTimerAt,
  resetTimerState,
  startTimerAt,
  type TimerSpec,
} from './timer.ts'

const countup: TimerSpec = { name: '', mode: 'countup', durationMs: 0, targetTime: null }
const countdown = (durationMs: number): TimerSpec => ({ ...countup, mode: 'countdown', durationMs })
const toTime = (targetTime: string | null): TimerSpec => ({ ...countup, mode: 'toTime', targetTime })
/**
 * Starting at 0 makes the later "now" equal to the elapsed time.
 */
const started = (spec: TimerSpec, now = 0) => startTimerAt(makeTimer('t', spec), now)

// Takes back the stubbed time zone even when its test fails.
afterEach(() => vi.unstubAllEnvs())

test.each([
  [
    { name: ' Sermon ', mode: 'countdown', durationMs: 60_000, targetTime: '10:00', extra: 1 },
    { ...countdown(60_000), name: 'Sermon' },
  ],
  [{ mode: 'countdown', durationMs: 999.5 }, countdown(1000)],
  [countdown(86_400_000), countdown(86_400_000)],
  [{ mode: 'toTime', targetTime: '09:45', durationMs: 5, name: 7 }, toTime('09:45')],
  [
    { mode: 'countup', name: ` ${'n'.repeat(70)}` },
    { ...countup, name: 'n'.repeat(60) },
  ],
])('timer spec %j', (raw, spec) => {
  // 999.5 rounds up to the shortest countdown, 1000 ms. Fields that the mode does not use are set
  // to 0 or null, and unknown keys are dropped.
  expect(parseTimerSpec(raw)).toStrictEqual(spec)
})

test('a spec that cannot count is refused', () => {
  const durations = [999.4, 86_400_001, Number.NaN, Infinity].map(countdown)
  const targets = ['9:45', '24:00', '09:60', '09:45:00', null].map(toTime)
  const others = [{ mode: 'countdown', durationMs: '5000' }, { mode: 'lap' }, [], null, 'countup']
  // The parser gives null for a refused spec, so filter keeps just those wrongly accepted. 999.4
  // rounds to 999 and falls short of the minimum.
  expect([...durations, ...targets, ...others].filter(parseTimerSpec)).toEqual([])
})

test('the count survives a pause and an edit, but not a reset or another mode', () => {
  const running = started(countdown(60_000), 1000)
  // A second start must return the same object, or the count would begin again from 5000.
  expect(startTimerAt(running, 5000)).toBe(running)
  const paused = pauseTimerAt(running, 11_000)
  expect(paused).toMatchObject({ running: false, startedAt: null, accumulatedMs: 10_000 })
  expect(pauseTimerAt(paused, 20_000)).toBe(paused)
  expect(timerDisplay(paused, 20_000)).toBe('0:50')
  const resumed = startTimerAt(paused, 50_000)
  // 10 s from before the pause and 5 s since the second start leave 45 of 60; the pause itself
  // does not count.
  expect(timerDisplay(resumed, 55_000)).toBe('0:45')
  // The same 15 s against a countdown of 10 s is 5 s over.
  expect(timerDisplay(applyTimerSpec(resumed, countdown(10_000)), 55_000)).toBe('-0:05')
  expect(applyTimerSpec(resumed, countup)).toEqual(makeTimer('t', countup))
  expect(resetTimerState(resumed)).toEqual(makeTimer('t', countdown(60_000)))
})

test.each([
  [countdown(300_000), -5000, '5:00'],
  [countdown(300_000), 999, '5:00'],
  [countdown(300_000), 1000, '4:59'],
  [countdown(300_000), 299_999, '0:01'],
  [countdown(300_000), 300_999, '0:00'],
  [countdown(300_000), 301_000, '-0:01'],
  [countdown(1000), 3_662_000, '-1:01:01'],
  [countdown(86_400_000), 0, '24:00:00'],
  [countup, 999, '0:00'],
  [countup, 3_599_999, '59:59'],
  [countup, 3_600_000, '1:00:00'],
])('%j shows after %i ms %s', (spec, now, text) => {
  // A countdown rounds up to whole seconds: with 299,001 ms left it still shows 5:00. So 0:00
  // stays until a full second has been overrun. At -5000 the clock is behind the start, which
  // counts as no time elapsed.
  expect(timerDisplay(started(spec), now)).toBe(text)
  expect(isTimerOverrun(started(spec), now)).toBe(text.startsWith('-'))
})

// The target is the nearest one, today or a day off: at 10:00, 23:30 is 13.5 hours ahead but was
// 10.5 hours ago. When both are 12 hours away, today's is taken.
test.each([
  [10, '10:30', '30:00'],
  [10, '09:55', '-5:00'],
  [10, '22:00', '12:00:00'],
  [10, '23:30', '-10:30:00'],
  [23, '00:15', '1:15:00'],
  [23, '11:00', '-12:00:00'],
  [10, null, '0:00'],
])('at %i o’clock a timer to %s shows %s, started or not', (hour, target, text) => {
  expect(timerDisplay(makeTimer('t', toTime(target)), new Date(2025, 0, 15, hour).getTime())).toBe(text)
})

test('a target keeps its wall-clock time over a daylight-saving change', () => {
  vi.stubEnv('TZ', 'Europe/Rome')
  // The clocks skip an hour that night, so 09:00 is nine real hours away; adding ten would end at
  // 10:00.
  const target = toTimeTargetMs('09:00', Date.parse('2025-03-29T23:00+01:00'))
  expect(target).toBe(Date.parse('2025-03-30T09:00+02:00'))
  const moment = Date.parse('2025-03-30T09:05:07+02:00')
  expect([formatTimeOfDay(moment), formatTimeOfDay(moment, true)]).toEqual(['09:05', '09:05:07'])
})

test('a screen that wakes at each tick misses no change of any timer', () => {
  const timers = [
    started(countdown(2400), 167),
    started(countup, 1567),
    startTimerAt(pauseTimerAt(started(countup), 730), 1000),
    started(toTime('10:00'), 333),
  ]
  const phases = tickPhasesMs(timers)
  // 167 + 2400 = 2567 and 1567 share the phase 567, and 1000 - 730 gives 270. The "toTime" timer
  // adds 0, which is there already.
  expect(phases).toEqual([0, 567, 270])
  const shown = (now: number) => timers.map((timer) => timerDisplay(timer, now)).join()
  for (let now = 2000, wake; now < 6000; now = wake) {
    wake = now + msToNextTick(now, phases)
    // Nothing may change between two wake-ups, so the last millisecond before the next one shows
    // the same texts.
    expect(shown(wake - 1)).toBe(shown(now))
  }
  // Without phases the clock's own seconds count. In the other case the waits are 59,400 and
  // 59,967 ms, and the shorter wins.
  expect([msToNextTick(3000, []), msToNextTick(600, [0, 567], 60_000)]).toEqual([1000, 59_400])
})
