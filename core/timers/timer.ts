import { TIME_OF_DAY_RE } from '../day.ts'
import { TIMER_LIMITS } from '../limits.ts'
import { isFiniteNumber, isIntegerIn, isPlainRecord, matches, trimmedText } from '../parse.ts'

export type TimerMode = 'countdown' | 'countup' | 'toTime'

/** The part of a timer that the operator edits. */
export interface TimerSpec {
  name: string
  mode: TimerMode
  /** 0 unless a countdown. */
  durationMs: number
  /** Local "HH:mm" for "toTime", else null. */
  targetTime: string | null
}

export interface Timer extends TimerSpec {
  id: string
  /** On the main process's clock; set exactly while running. */
  startedAt: number | null
  /** Counted in the stretches that a pause has ended. */
  accumulatedMs: number
  running: boolean
}

export const TARGET_TIME_RE = TIME_OF_DAY_RE

export function parseTimerSpec(raw: unknown): TimerSpec | null {
  if (!isPlainRecord(raw)) return null
  const { mode, targetTime } = raw
  const name = trimmedText(raw.name, TIMER_LIMITS.name)
  switch (mode) {
    case 'countdown': {
      const durationMs = isFiniteNumber(raw.durationMs) ? Math.round(raw.durationMs) : 0
      return isIntegerIn(durationMs, 1000, TIMER_LIMITS.durationMs)
        ? { name, mode, durationMs, targetTime: null }
        : null
    }
    case 'toTime':
      return matches(TARGET_TIME_RE, targetTime) ? { name, mode, durationMs: 0, targetTime } : null
    case 'countup':
      return { name, mode, durationMs: 0, targetTime: null }
    default:
      return null
  }
}

const READY = { startedAt: null, accumulatedMs: 0, running: false } as const

/** A preset is a spec too: its id must not become the timer's. */
export function timerSpecOf({ name, mode, durationMs, targetTime }: TimerSpec): TimerSpec {
  return { name, mode, durationMs, targetTime }
}

export const makeTimer = (id: string, spec: TimerSpec): Timer => ({ id, ...timerSpecOf(spec), ...READY })

export const resetTimerState = (timer: Timer): Timer => ({ ...timer, ...READY })

export const startTimerAt = (timer: Timer, now: number): Timer =>
  timer.running ? timer : { ...timer, startedAt: now, running: true }

export const pauseTimerAt = (timer: Timer, now: number): Timer =>
  timer.running ? { ...timer, ...READY, accumulatedMs: timerElapsedMs(timer, now) } : timer

/** The count goes on unless the mode changes. */
export function applyTimerSpec(timer: Timer, spec: TimerSpec): Timer {
  const updated = { ...timer, ...timerSpecOf(spec) }
  return spec.mode === timer.mode ? updated : resetTimerState(updated)
}

export function timerElapsedMs({ running, startedAt, accumulatedMs }: Timer, now: number): number {
  // The system clock may have been set back since the start.
  const stretch = running && startedAt !== null ? Math.max(0, now - startedAt) : 0
  return Math.max(0, accumulatedMs + stretch)
}
