/*
 * Turns an OSC message into a remote command. The address is cut into a root, a command name and
 * parameters; these and the arguments form one list, whose first two values the table shapes into
 * a payload. `validateCommand` decides last, so a converter may leave a value undefined instead of
 * refusing it.
 */
import { matches, type UnknownRecord } from '#core/parse.ts'
import { ID_COMMANDS, type RemoteCommand, validateCommand } from '#core/remote/command.ts'
import type { OscArg, OscMessage } from './packet.ts'

type Value = OscArg | undefined
type Payload = (first: Value, second: Value) => UnknownRecord

/**
 * A float is cut towards zero, 2.9 to 2. A text must be one to six digits: "-1" gives undefined.
 */
function toNumber(value: Value): number | undefined {
  if (typeof value === 'number') return Math.trunc(value)
  return matches(/^\d{1,6}$/, value) ? Number(value) : undefined
}

function toSwitch(value: Value): boolean | undefined {
  if (typeof value === 'boolean') return value
  if (typeof value === 'number') return value !== 0
  if (matches(/^(on|true|1)$/, value)) return true
  return matches(/^(off|false|0)$/, value) ? false : undefined
}

const position: Payload = (item, slide) => ({ item: toNumber(item), slide: toNumber(slide) })
const message: Payload = (text) => ({ text: typeof text === 'string' ? text : null })

/** The addresses that need a parameter. */
const PAYLOADS = new Map<string, Payload>([
  ...ID_COMMANDS.map((name): [string, Payload] => [name, (id) => ({ id })]),
  ['black', (on) => ({ on: toSwitch(on) })],
  ['prop', (id, on) => ({ id, on: toSwitch(on) })],
  ['clear-layer', (layer) => ({ layer })],
  ['select-index', position],
  ['live-index', (item, slide) => ({ ...position(item, slide), live: true })],
  ['select', (itemId, slideId) => ({ itemId, slideId })],
  ['present-song', (songId, slideId) => ({ songId, slideId })],
  ['set-message', message],
  ['set-stage-message', message],
])

/**
 * A stray percent sign makes decoding throw; "100%" is then taken as it was sent.
 */
function decode(segment: string): string {
  try {
    return decodeURIComponent(segment)
  } catch {
    return segment
  }
}

/** Parameters are further segments of the address, then arguments. Null for whatever is no command. */
export function oscToCommand({ address, args }: OscMessage): RemoteCommand | null {
  // Splitting comes before decoding, so an escaped slash stays inside its parameter:
  // "macro/..%2Fx" has the single id "../x".
  const [root, name, ...segments] = address.split('/').filter(Boolean).map(decode)
  if (root !== 'orvanta' || !name) return null
  const payload = PAYLOADS.get(name)

  // A button sends 1 when pressed and 0 when let go, and must run its command once. For a switch that is the value.
  const isButton = name !== 'prop' && name !== 'black' && (!payload || segments.length > 0)
  // `macro/m1` with true is a press, and m1 is the only value. `macro` with 1 has no further
  // segment, so the 1 is taken as the id.
  const isPress = isButton && args.length === 1 && ['number', 'boolean'].includes(typeof args[0])
  if (isPress && !toSwitch(args[0])) return null

  const values = isPress ? segments : [...segments, ...args]
  if (name === 'black' && values.length === 0) return validateCommand('toggle-black', {})
  return validateCommand(name === 'live-index' ? 'select-index' : name, payload?.(values[0], values[1]))
}
