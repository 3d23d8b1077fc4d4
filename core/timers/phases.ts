// No ticks are sent. Each screen works out when the shown seconds change, so that all change together.
import { modulo } from '../numbers.ts'
import type { Timer } from './timer.ts'

/** The shown seconds change whenever the clock minus this is a multiple of 1000. */
export function timerPhaseMs({ running, startedAt, accumulatedMs, mode, durationMs }: Timer): number {
  if (!running || startedAt === null || mode === 'toTime') return 0
  return startedAt - accumulatedMs + (mode === 'countdown' ? durationMs : 0)
}

/** Always begins with 0, the clock's own seconds. */
export function tickPhasesMs(timers: readonly Timer[], intervalMs = 1000): number[] {
  return [...new Set([0, ...timers.map((timer) => modulo(timerPhaseMs(timer), intervalMs))])]
}

/** On a boundary the next one is a whole interval away. */
export function msToNextTick(now: number, phases: readonly number[], intervalMs = 1000): number {
  const waits = (phases.length > 0 ? phases : [0]).map(
    (phase) => intervalMs - modulo(now - phase, intervalMs),
  )
  return Math.min(...waits)
}
