/*
 * Turns typed timer lengths into milliseconds and back into text.
 */
import { TIMER_LIMITS } from '#core/limits.ts'
import { isIntegerIn } from '#core/parse.ts'
import { formatTimerSeconds } from '#core/timers/display.ts'

/** "10" is minutes, "5:30" minutes and seconds, "1:30:00" with hours. Null for anything else. */
export function parseDurationInput(text: string): number | null {
  if (!/^\d{1,4}(:\d{1,4}){0,2}$/.test(text.trim())) return null
  const [lead = 0, ...rest] = text.split(':').map(Number)
  if (rest.some((part) => part > 59)) return null
  // Each part multiplies the total by 60: "1:30:00" gives 1, 90, then 5400 seconds. A lone "10"
  // gets a zero for seconds, hence 600.
  const ms = 1000 * (rest.length > 0 ? rest : [0]).reduce((total, part) => total * 60 + part, lead)
  return isIntegerIn(ms, 1000, TIMER_LIMITS.durationMs) ? ms : null
}

export const formatDurationInput = (ms: number): string => formatTimerSeconds(Math.round(ms / 1000))
