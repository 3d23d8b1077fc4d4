import { isValidId } from './ids.ts'
import { MIDI_LIMITS } from './limits.ts'
import { asList, asRecord, isIntegerIn, isPlainRecord, matches } from './parse.ts'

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
