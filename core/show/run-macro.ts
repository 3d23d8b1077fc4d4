import {
  type MacroAction,
  type MacroAudioAction,
  type MacroDef,
  macroTimerId,
  type MacroTimerOp,
} from '../macro.ts'
import type { TimerPreset } from '../presets.ts'
import { timerSpecOf } from '../timer.ts'
import type { Intent, TimerIntent } from './intent.ts'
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
function runTimerAction(presetId: string, op: MacroTimerOp, deps: MacroRunDeps): PresentResult {
  const id = macroTimerId(presetId)
  if (!deps.hasTimer(id)) {
    const preset = deps.timerPresets().find((entry) => entry.id === presetId)
    if (!preset) return { ok: false, error: 'unknown-timer' }
    const created = deps.runIntent({ type: 'timerCreate', id, timer: timerSpecOf(preset) })
    if (!created.ok) return created
  }
  return deps.runIntent({ type: TIMER_INTENTS[op], id })
}

function runAction(action: MacroAction, deps: MacroRunDeps): PresentResult {
  switch (action.type) {
    case 'audioPlay':
    case 'audioStop':
      deps.audio(action)
      return { ok: true }
    case 'timer':
      return runTimerAction(action.presetId, action.op, deps)
    case 'prop':
      return deps.runIntent({ type: 'propSet', id: action.id, on: action.on })
    default:
      return deps.runIntent(action)
  }
}

/** Stops at the first refusal; what ran before it stays applied. */
export function runMacro(macro: MacroDef, deps: MacroRunDeps): PresentResult {
  for (const action of macro.actions) {
    const result = runAction(action, deps)
    if (!result.ok) return result
  }
  return { ok: true }
}
