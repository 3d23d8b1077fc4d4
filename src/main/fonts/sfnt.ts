// Reads what the library needs from TrueType and OpenType files. All numbers are big-endian.
import { isIntegerIn } from '#core/parse.ts'
import type { FontExtension } from '#core/themes/custom-font.ts'
import { clampWeight, REGULAR_WEIGHT, type FontFileInfo, type FontStyle } from './font-info.ts'
import { familyFromNameTable } from './name-table.ts'

/**
 * Also the offset at which the table records begin.
 */
const HEADER_BYTES = 12
const NORMAL_WIDTH = 5

const KIND_BY_TAG = new Map<string, FontExtension>([
  ['\0\u0001\0\0', 'ttf'],
  ['true', 'ttf'],
  ['OTTO', 'otf'],
  ['wOFF', 'woff'],
  ['wOF2', 'woff2'],
])

/**
 * The offset and length are passed on because a Node buffer can be a slice of a larger shared one;
 * without them, reading would start at the wrong byte.
 */
const viewOf = (bytes: Uint8Array) => new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)

function tagAt(view: DataView, offset: number): string {
  const tag = view.getUint32(offset)
  return String.fromCharCode(tag >>> 24, (tag >>> 16) & 0xff, (tag >>> 8) & 0xff, tag & 0xff)
}

export function detectFontExt(bytes: Uint8Array): FontExtension | null {
  // The length check keeps the tag read within the data, so short input gives null instead of a
  // RangeError.
  if (bytes.length < HEADER_BYTES) return null
  return KIND_BY_TAG.get(tagAt(viewOf(bytes), 0)) ?? null
}

function tableOffsets(view: DataView): Map<string, number> {
  const offsets = new Map<string, number>()
  const count = view.getUint16(4)
  for (let index = 0; index < count; index++) {
    // The third record, index 2, starts at 12 + 2 * 16 = 44. If a tag occurs twice, the later
    // record wins.
    const record = HEADER_BYTES + index * 16
    offsets.set(tagAt(view, record), view.getUint32(record + 8))
  }
  return offsets
}

function readOs2(view: DataView, offset: number | undefined) {
  // A font without this table counts as a regular, upright face of normal width.
  if (offset === undefined) return { weight: REGULAR_WEIGHT, width: NORMAL_WIDTH, italic: false }
  const weight = view.getUint16(offset + 4)
  return {
    weight: isIntegerIn(weight, 1, 1000) ? weight : REGULAR_WEIGHT,
    width: view.getUint16(offset + 6),
    italic: (view.getUint16(offset + 62) & 1) === 1,
  }
}

function readWeightAxis(view: DataView, offset: number | undefined): Omit<FontStyle, 'italic'> | undefined {
  if (offset === undefined) return undefined
  const axes = offset + view.getUint16(offset + 4)
  const count = view.getUint16(offset + 8)
  const axisBytes = view.getUint16(offset + 10)
  // Axis values are 16.16 fixed point: a raw 26,214,400 / 65,536 is a weight of 400.
  const weightAt = (fixedPoint: number) => clampWeight(view.getInt32(fixedPoint) / 65536)
  let range
  for (let index = 0; index < count; index++) {
    const axis = axes + index * axisBytes
    if (tagAt(view, axis) !== 'wght') continue
    const weight = weightAt(axis + 4)
    const weightMax = weightAt(axis + 12)
    // A range from 100 to 900 gives both ends; an axis whose ends coincide gives a single weight
    // and no `weightMax`.
    range = weightMax > weight ? { weight, weightMax } : { weight }
  }
  return range
}

/** Null when the tables name no usable family or reach past the end of the data. */
export function readSfntInfo(bytes: Uint8Array): FontFileInfo | null {
  const view = viewOf(bytes)
  try {
    const tables = tableOffsets(view)
    const nameTable = tables.get('name')
    if (nameTable === undefined) return null
    const { weight, width, italic } = readOs2(view, tables.get('OS/2'))
    // A condensed or wide cut shares its typographic family with the normal one, whose faces it would replace.
    const otherWidth = isIntegerIn(width, 1, 9) && width !== NORMAL_WIDTH
    const family = familyFromNameTable(view, bytes, nameTable, otherWidth)
    // The weight axis is spread last, so its lower end replaces the weight from the OS/2 table.
    // Without such an axis, that weight stays.
    return family ? { family, weight, italic, ...readWeightAxis(view, tables.get('fvar')) } : null
  } catch (error) {
    // A DataView throws a RangeError when an offset lies past its end, which is how damaged or
    // truncated tables are noticed.
    if (error instanceof RangeError) return null
    throw error
  }
}
