// A drag names what it carries by id only. A drop may come from any program, so it is checked again.
import { isMediaHash, isValidId } from '#core/ids.ts'
import { isFiniteNumber, isList, isObject, isOneOf, parseJson } from '#core/parse.ts'

/**
 * Writing, testing and reading a drag share this type, so a drag of plain text or files from
 * elsewhere does not count as a payload.
 */
export const DND_MIME = 'application/x-calvesta-orvanta'

const SOURCES = ['song', 'bible', 'media', 'service', 'deck'] as const
export type DragSource = (typeof SOURCES)[number]

export type DragExtra = Record<string, string | number | boolean | null>

export interface DragPayload {
  source: DragSource
  id: string
  extra?: DragExtra
}

export interface DragEventLike {
  dataTransfer?: DataTransfer | null
}

/**
 * Counted in UTF-16 units, and compared before the text is parsed.
 */
const MAX_RAW = 8192
const MAX_EXTRA_KEYS = 20
const MAX_EXTRA_KEY_LENGTH = 64
const MAX_EXTRA_STRING = 500
/**
 * `JSON.parse` makes `__proto__` an ordinary own key, so it does turn up in `Object.entries` and
 * can be refused by name.
 */
const FORBIDDEN_KEYS = new Set(['__proto__', 'constructor', 'prototype'])

/**
 * Objects and lists fail here, which keeps `extra` flat. `1e999` parses to Infinity and fails as
 * well.
 */
const isExtraValue = (value: unknown) =>
  value === null ||
  typeof value === 'boolean' ||
  isFiniteNumber(value) ||
  (typeof value === 'string' && value.length <= MAX_EXTRA_STRING)

/**
 * Null means refused. An empty object passes and comes back as `{}`, which is truthy, so the
 * caller's `extra &&` keeps it.
 */
function validExtra(raw: unknown): DragExtra | null {
  if (!isObject(raw) || isList(raw)) return null
  const entries = Object.entries(raw)
  const isValid =
    entries.length <= MAX_EXTRA_KEYS &&
    entries.every(
      ([key, value]) => key.length <= MAX_EXTRA_KEY_LENGTH && !FORBIDDEN_KEYS.has(key) && isExtraValue(value),
    )
  return isValid ? (Object.fromEntries(entries) as DragExtra) : null
}

/** A faulty `extra` refuses the whole payload rather than losing a part of it. */
export function parseDragPayload(raw: unknown): DragPayload | null {
  if (!isObject(raw)) return null
  const { source, id } = raw
  // A media id has to pass both checks: `a` will do for a song but not for media.
  if (!isOneOf(SOURCES, source) || !isValidId(id) || (source === 'media' && !isMediaHash(id))) return null
  // A missing `extra` is fine, but `"extra":null` counts as present and gets the whole payload
  // refused.
  if (!('extra' in raw)) return { source, id }
  const extra = validExtra(raw.extra)
  return extra && { source, id, extra }
}

export function setDragPayload({ dataTransfer }: DragEventLike, { source, id, extra }: DragPayload): void {
  if (!dataTransfer) return
  // `JSON.stringify` leaves out an undefined `extra`, so the reader finds no such key and takes
  // the payload without one.
  dataTransfer.setData(DND_MIME, JSON.stringify({ source, id, extra }))
  dataTransfer.effectAllowed = source === 'service' ? 'move' : 'copy'
}

/** While a drag passes over, only its types can be read. */
export const hasDragPayload = ({ dataTransfer }: DragEventLike): boolean =>
  dataTransfer?.types.includes(DND_MIME) ?? false

export function readDragPayload({ dataTransfer }: DragEventLike): DragPayload | null {
  const text = dataTransfer?.getData(DND_MIME)
  // `getData` gives an empty string when the drag lacks the type, and that ends here too.
  if (!text || text.length > MAX_RAW) return null
  return parseDragPayload(parseJson(text))
}
