import type { TimerPreset } from '../timers/presets.ts'
import { timerSpecOf } from '../timers/timer.ts'
import type { Intent, TimerIntent } from './intent.ts'
import {
  type MacroAction,
  type MacroAudioAction,
  type MacroDef,
  macroTimerId,
  type MacroTimerOp,
} from './macro.ts'
import type { PresentResult } from './result.ts'

export interface MacroRunDeps {
  /** The way of the operator's intents, with its output checks. */
  runIntent: (intent: Intent) => PresentResult
  timerPresets: () => readonly TimerPreset[]
  hasTimer: (id: string) => boolean
  audio: (action: MacroAudioAction) => void
}

const TIMER_INTENTS = {
  start: 'timerStart',
  pause: 'timerPause',
  reset: 'timerReset',
  show: 'timerShow',
} as const satisfies Record<MacroTimerOp, TimerIntent['type']>

/** The timer is made from its preset when it is first needed, and after that kept as the operator leaves it. */
function timerIntents(presetId: string, op: MacroTimerOp, deps: MacroRunDeps): Intent[] | null {
  const id = macroTimerId(presetId)
  const operation = { type: TIMER_INTENTS[op], id }
  if (deps.hasTimer(id)) return [operation]
  const preset = deps.timerPresets().find((entry) => entry.id === presetId)
  return preset ? [{ type: 'timerCreate', id, timer: timerSpecOf(preset) }, operation] : null
}

/** Null when both a timer and its preset are gone. */
function intentsFor(action: Exclude<MacroAction, MacroAudioAction>, deps: MacroRunDeps): Intent[] | null {
  if (action.type === 'timer') return timerIntents(action.presetId, action.op, deps)
  return [action.type === 'prop' ? { ...action, type: 'propSet' } : action]
}

/** Stops at the first refusal; what ran before it stays applied. */
export function runMacro(macro: MacroDef, deps: MacroRunDeps): PresentResult {
  for (const action of macro.actions) {
    if (action.type === 'audioPlay' || action.type === 'audioStop') {
      deps.audio(action)
      continue
    }
    const intents = intentsFor(action, deps)
    if (!intents) return { ok: false, error: 'unknown-timer' }
    for (const intent of intents) {
      const result = deps.runIntent(intent)
      if (!result.ok) return result
    }
  }
  return { ok: true }
}
