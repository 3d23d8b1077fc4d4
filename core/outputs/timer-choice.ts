/*
 * Chooses which timer an output shows: strictly by id for the screen, with fallbacks for the
 * stage.
 */
import type { PresentationSnapshot } from '../show/snapshot.ts'
import type { Timer } from '../timers/timer.ts'
import type { StageLook } from './look.ts'

export function resolveScreenTimer(state: Pick<PresentationSnapshot, 'layers' | 'timers'>): Timer | null {
  return state.timers.find(({ id }) => id === state.layers.timer?.id) ?? null
}

/** A chosen timer that was deleted falls back to the automatic choice. */
export function pickStageTimer(
  timers: readonly Timer[],
  { showTimer, timerId }: Pick<StageLook, 'showTimer' | 'timerId'>,
): Timer | null {
  if (!showTimer) return null
  // The chosen timer wins even while another runs; only an empty list gives null here.
  return timers.find(({ id }) => id === timerId) ?? timers.find(({ running }) => running) ?? timers[0] ?? null
}
