import { isValidId } from '../ids.ts'
import { MIDI_LIMITS } from '../limits.ts'
import { asList, asRecord, isIntegerIn, isPlainRecord, matches } from '../parse.ts'

export interface MidiBinding {
  id: string
  kind: 'note' | 'cc'
  /** 0 to 15; the operator sees 1 to 16. */
  channel: number
  number: number
  /** The name of a remote command, checked only when the binding fires. */
  cmd: string
  payload: Record<string, unknown>
}

const COMMAND_RE = /^[a-z-]{1,32}$/
const MAX_PAYLOAD_JSON = 1000

function parseMidiBinding(raw: unknown): MidiBinding | null {
  const { id, kind, channel, number, cmd, payload: given } = asRecord(raw)
  if (!isValidId(id) || (kind !== 'note' && kind !== 'cc') || !matches(COMMAND_RE, cmd)) return null
  if (!isIntegerIn(channel, 0, 15) || !isIntegerIn(number, 0, 127)) return null
  const payload = isPlainRecord(given) ? given : {}
  return JSON.stringify(payload).length > MAX_PAYLOAD_JSON
    ? null
    : { id, kind, channel, number, cmd, payload }
}

/** Repeated ids and triggers stay: of two bindings with one trigger the first fires. */
export function normalizeMidiBindings(raw: unknown): MidiBinding[] {
  return asList(raw)
    .flatMap((entry) => parseMidiBinding(entry) ?? [])
    .slice(0, MIDI_LIMITS.bindings)
}

export type MidiTrigger = Pick<MidiBinding, 'kind' | 'channel' | 'number'>

const TRIGGER_KINDS: Partial<Record<number, MidiTrigger['kind']>> = { 0x90: 'note', 0xb0: 'cc' }

/** A press. A value of 0 is the release, for notes as for controllers, so that a button fires once. */
export function midiTrigger([status = 0, number = 0, value = 0]: Iterable<number>): MidiTrigger | null {
  const kind = TRIGGER_KINDS[status & 0xf0]
  return kind && value > 0 ? { kind, channel: status & 0x0f, number: number & 0x7f } : null
}

const sameTrigger = (a: MidiTrigger, b: MidiTrigger) =>
  a.kind === b.kind && a.channel === b.channel && a.number === b.number

export const bindingFor = (bindings: readonly MidiBinding[], trigger: MidiTrigger): MidiBinding | undefined =>
  bindings.find((binding) => sameTrigger(binding, trigger))

export const midiTriggerLabel = ({ kind, number, channel }: MidiTrigger): MidiTrigger => ({
  kind,
  number,
  channel: channel + 1,
})

/** The row `id` takes the trigger from any other row. A new row comes last, and steps to the next slide. */
export function withLearnt(
  bindings: readonly MidiBinding[],
  id: string,
  trigger: MidiTrigger,
): MidiBinding[] {
  const row = bindings.find((binding) => binding.id === id)
  const kept = bindings.filter((binding) => binding === row || !sameTrigger(binding, trigger))
  if (!row) return [...kept, { id, ...trigger, cmd: 'next', payload: {} }]
  return kept.map((binding) => (binding === row ? { ...row, ...trigger } : binding))
}
