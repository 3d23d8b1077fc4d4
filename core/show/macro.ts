/*
 * Reads macros, which are named lists of show actions, from untyped data into checked definitions.
 * `parseMacroAction` judges one action, and `parseMacroDef` builds a macro from those that pass.
 * Both list parsers rest on `parseMacroDef` and differ in what a bad entry does: `parseMacros`
 * passes over it, while `parseMacrosInput` throws.
 */
import { isMediaHash, isValidId, MAX_ID_LENGTH } from '../ids.ts'
import { MACRO_LIMITS, MESSAGE_MAX_CHARS } from '../limits.ts'
import { asList, isList, isOneOf, isPlainRecord, oneOf, parseUniqueList, trimmedText } from '../parse.ts'
import { LAYER_NAMES, type LayerName } from './snapshot.ts'
import { normalizeTransition, type Transition } from './transition.ts'

export const MACRO_COLORS = ['slate', 'violet', 'pink', 'orange', 'cyan', 'yellow'] as const
export type MacroColor = (typeof MACRO_COLORS)[number]

export const MACRO_TIMER_OPS = ['start', 'pause', 'reset', 'show'] as const
export type MacroTimerOp = (typeof MACRO_TIMER_OPS)[number]

/** Carried out by the operator window's player. */
export type MacroAudioAction = { type: 'audioPlay'; hash: string } | { type: 'audioStop' }

/** But for timers, props and audio, an action is the intent of the same name. */
export type MacroAction =
  | { type: 'goLive' | 'offAir' | 'clearAll' | 'next' | 'prev' | 'take' }
  | { type: 'black'; on: boolean }
  | { type: 'clearLayer'; layer: LayerName }
  | { type: 'setTransition'; transition: Transition }
  | { type: 'setMessage' | 'setStageMessage'; text: string | null }
  | { type: 'timer'; presetId: string; op: MacroTimerOp }
  | { type: 'prop'; id: string; on: boolean }
  | MacroAudioAction

/** In the order of the add-action menu. */
export const MACRO_ACTION_TYPES = [
  'goLive',
  'offAir',
  'black',
  'clearAll',
  'clearLayer',
  'next',
  'prev',
  'take',
  'setTransition',
  'setMessage',
  'setStageMessage',
  'timer',
  'prop',
  'audioPlay',
  'audioStop',
] as const satisfies MacroAction['type'][]

export interface MacroDef {
  id: string
  name: string
  color: MacroColor
  actions: MacroAction[]
}

export function parseMacroAction(raw: unknown): MacroAction | null {
  if (!isPlainRecord(raw)) return null
  const { type, layer, presetId, op, id, hash } = raw
  if (!isOneOf(MACRO_ACTION_TYPES, type)) return null
  // Everything but false counts as on, so `black` without `on` turns black on. The intent of that
  // name would toggle, and the macro's result would then depend on the state it starts from.
  const on = raw.on !== false
  switch (type) {
    case 'black':
      return { type, on }
    case 'clearLayer':
      return isOneOf(LAYER_NAMES, layer) ? { type, layer } : null
    case 'setTransition':
      // A missing transition is accepted and becomes a crossfade of 400 ms, where `parseIntent`
      // refuses it.
      return { type, transition: normalizeTransition(raw.transition) }
    case 'setMessage':
    case 'setStageMessage':
      // Trimming makes '  ' empty, and empty becomes null; `parseIntent` would keep the blanks.
      return { type, text: trimmedText(raw.text, MESSAGE_MAX_CHARS) || null }
    case 'timer':
      return isValidId(presetId) && isOneOf(MACRO_TIMER_OPS, op) ? { type, presetId, op } : null
    case 'prop':
      return isValidId(id) ? { type, id, on } : null
    case 'audioPlay':
      return isMediaHash(hash) ? { type, hash } : null
    // Only types without a payload arrive here, since unknown names were turned away by the list
    // check above.
    default:
      return { type }
  }
}

/**
 * In a record, only a bad id refuses the whole macro. A colour outside the list turns to slate,
 * and failed actions are removed before the cut, so they take no place under the cap.
 */
export function parseMacroDef(raw: unknown): MacroDef | null {
  if (!isPlainRecord(raw) || !isValidId(raw.id)) return null
  return {
    id: raw.id,
    name: trimmedText(raw.name, MACRO_LIMITS.name),
    color: oneOf(MACRO_COLORS, raw.color, 'slate'),
    actions: asList(raw.actions)
      .flatMap((action) => parseMacroAction(action) ?? [])
      .slice(0, MACRO_LIMITS.actions),
  }
}

export const parseMacros = (raw: unknown): MacroDef[] =>
  parseUniqueList(raw, parseMacroDef, MACRO_LIMITS.macros)

/** Strict, because the list replaces the stored one: a macro that was skipped would be lost. */
export function parseMacrosInput(raw: unknown): MacroDef[] {
  if (!isList(raw) || raw.length > MACRO_LIMITS.macros) throw new Error('Invalid macros')
  const seen = new Set<string>()
  // `Array.from` also visits the holes of a sparse array, as undefined, so they throw; `map` would
  // pass over them. Strictness ends at the macro: a bad action inside it is still dropped.
  return Array.from(raw, (entry) => {
    const macro = parseMacroDef(entry)
    if (!macro) throw new Error('Invalid macro')
    if (seen.has(macro.id)) throw new Error('Duplicate macro id')
    seen.add(macro.id)
    return macro
  })
}

/** The timer that a macro drives for a preset. */
export const macroTimerId = (presetId: string): string => `pt-${presetId}`.slice(0, MAX_ID_LENGTH)
