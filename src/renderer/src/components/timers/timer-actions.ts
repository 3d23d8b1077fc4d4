/*
 * Carries out what the timer views ask for: creating timers, saving presets and submitting the
 * editor's request. Timer changes go to the store and their results pass through checked, which
 * reports refusals; preset changes go through the list editor. The boolean that comes back tells
 * the dialog whether it may close.
 */
import { PRESET_LIMITS } from '#core/limits.ts'
import type { PresentResult } from '#core/show/result.ts'
import { type TimerSpec, timerSpecOf } from '#core/timers/timer.ts'
import { createListEditor } from '../../store/list-editor.ts'
import { saveTimerPresets } from '../../store/presets.ts'
import { getState, storeT } from '../../store/state.ts'
import { createTimer, startTimer, updateTimer } from '../../store/timers.ts'
import { notify } from '../../store/toasts.ts'
import { newId } from '../../utils/ids.ts'
import { specSummary } from './timer-specs.ts'

/** What the editor is opened for. */
export type EditorRequest =
  | { kind: 'newTimer' | 'newPreset'; spec: TimerSpec }
  | { kind: 'editTimer' | 'editPreset'; spec: TimerSpec; id: string }

export const timerPresets = createListEditor(() => getState().timerPresets, saveTimerPresets)

/** Tells the operator of a refusal, but for the two that the store has explained already. */
export function checked(result: PresentResult): boolean {
  if (!result.ok && result.error !== 'no-second-display' && result.error !== 'timer-limit') {
    notify(storeT()('timers.failed'), 'error')
  }
  return result.ok
}

/**
 * The answer concerns the creation alone. Starting needs the new id, so it can only follow a
 * successful creation.
 */
export async function addTimer(spec: TimerSpec, start = false): Promise<boolean> {
  const result = await createTimer(timerSpecOf(spec))
  if (result.ok && start) await startTimer(result.id)
  return checked(result)
}

export async function addPreset(spec: TimerSpec): Promise<boolean> {
  const t = storeT()
  const max = PRESET_LIMITS.timerPresets
  // The spread comes first so that the new id and name win. A blank name is replaced by the spec's
  // summary.
  const preset = { ...timerSpecOf(spec), id: newId('tp'), name: spec.name.trim() || specSummary(t, spec) }
  const saved = await timerPresets.change((list) => {
    // The limit is tested on the list handed to the change: with max - 1 entries one more fits,
    // with max it is refused.
    if (list.length < max) return [...list, preset]
    notify(t('timers.presets.limit', { max }), 'error')
    return null
  })
  if (saved) notify(t('timers.presets.saved'), 'success')
  return saved
}

export function submitSpec(request: EditorRequest, spec: TimerSpec, start: boolean): Promise<boolean> {
  switch (request.kind) {
    case 'newTimer':
      return addTimer(spec, start)
    case 'editTimer':
      return updateTimer(request.id, spec).then(checked)
    case 'newPreset':
      return addPreset(spec)
    case 'editPreset':
      // The spec's fields overwrite the preset's while its id and place remain; an id that is not
      // in the list changes no entry.
      return timerPresets.change((list) =>
        list.map((preset) => (preset.id === request.id ? { ...preset, ...spec } : preset)),
      )
  }
}
