/*
 * Sends the operator's timer actions to the show as intents. Creating one takes more steps than
 * the rest, which only wrap an id, and for an update the new spec, in an intent. It runs as one
 * callback under `inShowOrder`, picks the id and name here, and answers with the id so that the
 * caller can go on with the new timer.
 */
import { TIMER_LIMITS } from '#core/limits.ts'
import type { PresentError, PresentResult } from '#core/show/result.ts'
import type { TimerSpec } from '#core/timers/timer.ts'
import { newId } from '../utils/ids.ts'
import { inShowOrder, intent, refusal, sendIntent } from './intents.ts'
import { warnResult } from './no-display.ts'
import { getState, storeT } from './state.ts'
import { notify } from './toasts.ts'

export type CreateTimerResult = { ok: true; id: string } | { ok: false; error: PresentError }

export const createTimer = (spec: TimerSpec): Promise<CreateTimerResult> =>
  inShowOrder(async () => {
    const t = storeT()
    // Read inside the callback, so it is the count when `inShowOrder` runs it, not when the caller
    // asked.
    const count = getState().timers.length
    const id = newId('timer')
    // A name of spaces counts as empty. With two timers in the list, the third gets the default
    // name with n = 3.
    const name = spec.name.trim() || t('timers.defaultName', { n: count + 1 })
    const result =
      count >= TIMER_LIMITS.timers
        ? refusal('timer-limit')
        : await sendIntent({ type: 'timerCreate', id, timer: { ...spec, name } })
    if (result.ok) return { ok: true, id }
    // Reached by the check above and by the same refusal from the other side. Other errors go back
    // to the caller without a toast from here.
    if (result.error === 'timer-limit')
      notify(t('timers.limitReached', { max: TIMER_LIMITS.timers }), 'error')
    return result
  })

export const updateTimer = (id: string, timer: TimerSpec): Promise<PresentResult> =>
  intent({ type: 'timerUpdate', id, timer })
export const deleteTimer = (id: string): Promise<PresentResult> => intent({ type: 'timerDelete', id })
export const startTimer = (id: string): Promise<PresentResult> => intent({ type: 'timerStart', id })
export const pauseTimer = (id: string): Promise<PresentResult> => intent({ type: 'timerPause', id })
export const resetTimer = (id: string): Promise<PresentResult> => intent({ type: 'timerReset', id })
export const showTimer = (id: string): Promise<PresentResult> =>
  intent({ type: 'timerShow', id }).then(warnResult)
