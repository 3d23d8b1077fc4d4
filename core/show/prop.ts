import { HEX6_COLOR_RE, parseColor } from '../color.ts'
import { isMediaHash, isValidId } from '../ids.ts'
import { PROP_LIMITS } from '../limits.ts'
import {
  clampNumber,
  cutText,
  isOneOf,
  isPlainRecord,
  oneOf,
  optionalBoolean,
  parseUniqueList,
  trimmedText,
} from '../parse.ts'

const PROP_KINDS = ['image', 'text', 'clock', 'qr'] as const
export type PropKind = (typeof PROP_KINDS)[number]

const PROP_ANCHORS = ['topLeft', 'topRight', 'bottomLeft', 'bottomRight', 'center', 'full'] as const
export type PropAnchor = (typeof PROP_ANCHORS)[number]

/** An overlay that the operator switches on and off during the show. */
export interface PropDef {
  id: string
  name: string
  kind: PropKind
  anchor: PropAnchor
  /** Width of an image or a QR code, in percent of the canvas width. */
  size: number
  fontSize: number
  color: string
  /** A dark box behind a text or a clock. */
  backdrop: boolean
  opacity: number
  /** Image props only. */
  hash?: string
  /** Text and QR props only. */
  text?: string
}

export const DEFAULT_PROP = {
  anchor: 'topRight',
  size: 12,
  fontSize: 48,
  color: '#ffffff',
  backdrop: true,
  opacity: 1,
} as const satisfies Partial<PropDef>

export function parsePropDef(raw: unknown): PropDef | null {
  if (!isPlainRecord(raw) || !isValidId(raw.id) || !isOneOf(PROP_KINDS, raw.kind)) return null
  const prop: PropDef = {
    id: raw.id,
    name: cutText(raw.name, PROP_LIMITS.name),
    kind: raw.kind,
    anchor: oneOf(PROP_ANCHORS, raw.anchor, DEFAULT_PROP.anchor),
    size: clampNumber(raw.size, 2, 100, DEFAULT_PROP.size),
    fontSize: Math.round(clampNumber(raw.fontSize, 16, 200, DEFAULT_PROP.fontSize)),
    color: parseColor(raw.color, HEX6_COLOR_RE) ?? DEFAULT_PROP.color,
    backdrop: optionalBoolean(raw.backdrop) ?? DEFAULT_PROP.backdrop,
    opacity: clampNumber(raw.opacity, 0.1, 1, DEFAULT_PROP.opacity),
  }
  if (prop.kind === 'clock') return prop
  if (prop.kind === 'image') return isMediaHash(raw.hash) ? { ...prop, hash: raw.hash } : null
  const text = trimmedText(raw.text, PROP_LIMITS.text)
  return text ? { ...prop, text } : null
}

export const parseProps = (raw: unknown): PropDef[] => parseUniqueList(raw, parsePropDef, PROP_LIMITS.props)
