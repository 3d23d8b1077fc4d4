/*
 * Applies one timer intent to a snapshot and answers with a new snapshot or the name of an error.
 * Creating is settled first because it needs a free id, while the other types need a timer that
 * exists.
 */
import { TIMER_LIMITS } from '../limits.ts'
import {
  applyTimerSpec,
  makeTimer,
  pauseTimerAt,
  resetTimerState,
  startTimerAt,
  type Timer,
} from '../timers/timer.ts'
import type { TimerIntent } from './intent.ts'
import { type Outcome, withLayers } from './machine.ts'
import type { PresentationSnapshot } from './snapshot.ts'

export function reduceTimer(snapshot: PresentationSnapshot, intent: TimerIntent, now?: number): Outcome {
  const { timers, layers, program } = snapshot
  const { id } = intent
  const timer = timers.find((entry) => entry.id === id)
  if (intent.type === 'timerCreate') {
    if (timer) return 'duplicate-timer'
    if (timers.length >= TIMER_LIMITS.timers) return 'timer-limit'
    return { ...snapshot, timers: [...timers, makeTimer(id, intent.timer)] }
  }
  if (!timer) return 'unknown-timer'
  // `with` copies the array, so the timer keeps its place and the given snapshot is left
  // unaltered.
  const replace = (changed: Timer) => ({ ...snapshot, timers: timers.with(timers.indexOf(timer), changed) })
  switch (intent.type) {
    case 'timerUpdate':
      return replace(applyTimerSpec(timer, intent.timer))
    case 'timerReset':
      return replace(resetTimerState(timer))
    case 'timerStart':
      // The test is for undefined, so a `now` of 0 is still a time.
      return now === undefined ? 'invalid-intent' : replace(startTimerAt(timer, now))
    case 'timerPause':
      return now === undefined ? 'invalid-intent' : replace(pauseTimerAt(timer, now))
    case 'timerDelete':
      // Deleting the timer on display also clears its layer, which would otherwise name an id that
      // has left the list. The layer of another timer stays.
      return withLayers(
        { ...snapshot, timers: timers.filter((entry) => entry !== timer) },
        { timer: layers.timer?.id === id ? null : layers.timer },
      )
    case 'timerShow':
      // Under a program, a clear background is the operator's choice.
      return withLayers(
        { ...snapshot, isLive: true, isBlack: false },
        { timer: { id }, background: layers.background ?? (program ? null : { themeId: null }) },
      )
  }
}
