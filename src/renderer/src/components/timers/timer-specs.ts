/*
 * Holds the modes, their icons and texts, and the helpers that build, summarise and propose timer
 * specs for the timer views.
 */
import { MINUTE_MS } from '#core/day.ts'
import { formatTimeOfDay } from '#core/timers/display.ts'
import type { TimerMode, TimerSpec } from '#core/timers/timer.ts'
import type { MessageKey, Translator } from '#i18n/index.ts'
import type { IconName } from '../../ui/index.ts'
import { formatDurationInput } from './duration-input.ts'

/**
 * The order here is the order of the choices in the editor. The type check rejects a wrong mode
 * but does not notice a missing one.
 */
export const TIMER_MODES = ['countdown', 'countup', 'toTime'] as const satisfies TimerMode[]

export const TIMER_MODE_META: Record<TimerMode, { icon: IconName; label: MessageKey; hint: MessageKey }> = {
  countdown: { icon: 'timer', label: 'timers.mode.countdown', hint: 'timers.modeHint.countdown' },
  countup: { icon: 'history', label: 'timers.mode.countup', hint: 'timers.modeHint.countup' },
  toTime: { icon: 'clock', label: 'timers.mode.toTime', hint: 'timers.modeHint.toTime' },
}

export const QUICK_MINUTES = [5, 10, 30]

export const countdownSpec = (minutes: number, name = ''): TimerSpec => ({
  name,
  mode: 'countdown',
  durationMs: minutes * MINUTE_MS,
  targetTime: null,
})

export const NEW_SPEC = countdownSpec(5)

/**
 * The message is chosen by mode and gets both values, whichever it uses; a missing target becomes
 * empty text.
 */
export const specSummary = (t: Translator, { mode, durationMs, targetTime }: TimerSpec): string =>
  t(`timers.summary.${mode}`, { duration: formatDurationInput(durationMs), time: targetTime ?? '' })

/** The first quarter hour that is at least five minutes away. */
export function nextQuarterHour(now: number): string {
  // At 10:07:30, adding five minutes gives 10:12:30, which rounds up to 10:15.
  const quarter = 15 * MINUTE_MS
  return formatTimeOfDay(Math.ceil((now + 5 * MINUTE_MS) / quarter) * quarter)
}
