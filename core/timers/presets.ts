/*
 * Turns untrusted lists of timer and message presets into typed ones, or throws. Both public
 * parsers hand their own entry parser to one shared function, which checks the list's size, then
 * the id and content of its entries in order, and last that no id repeats. The first fault ends
 * the parse, so a caller gets a whole list or none.
 */
import { isValidId } from '../ids.ts'
import { PRESET_LIMITS } from '../limits.ts'
import { asRecord, isList, oneOf, trimmedText, type UnknownRecord } from '../parse.ts'
import { parseTimerSpec, type TimerSpec } from './timer.ts'

export interface TimerPreset extends TimerSpec {
  id: string
}

export const MESSAGE_PRESET_KINDS = ['audience', 'stage'] as const
export type MessagePresetKind = (typeof MESSAGE_PRESET_KINDS)[number]

export interface MessagePreset {
  id: string
  text: string
  kind: MessagePresetKind
}

export interface PresetsSnapshot {
  timers: TimerPreset[]
  messages: MessagePreset[]
}

/** Strict, because the list replaces the stored one: an entry that was skipped would be lost. */
function parsePresets<T extends { id: string }>(
  raw: unknown,
  kind: 'timer' | 'message',
  parse: (id: string, input: UnknownRecord) => T,
): T[] {
  if (!isList(raw) || raw.length > PRESET_LIMITS[`${kind}Presets`]) throw new Error(`Invalid ${kind} presets`)
  // Array.from also visits the holes of a sparse list, which map would skip and leave in the
  // result.
  const presets = Array.from(raw, (entry) => {
    const input = asRecord(entry)
    if (!isValidId(input.id)) throw new Error(`Invalid ${kind} preset id`)
    return parse(input.id, input)
  })
  // Two entries with the id "a" give a set of 1 against a list of 2.
  if (new Set(presets.map(({ id }) => id)).size < presets.length) throw new Error('Duplicate preset id')
  return presets
}

export function parseTimerPresets(raw: unknown): TimerPreset[] {
  return parsePresets(raw, 'timer', (id, input) => {
    const spec = parseTimerSpec(input)
    if (!spec) throw new Error('Invalid timer preset')
    return { id, ...spec }
  })
}

export function parseMessagePresets(raw: unknown): MessagePreset[] {
  return parsePresets(raw, 'message', (id, input) => {
    const text = trimmedText(input.text, PRESET_LIMITS.messageText)
    if (!text) throw new Error('Empty message preset')
    // An unknown kind is no reason to refuse: it becomes "audience".
    return { id, text, kind: oneOf(MESSAGE_PRESET_KINDS, input.kind, 'audience') }
  })
}
