import { cleanFamily } from './font-info.ts'

const PLATFORM = { unicode: 0, macintosh: 1, windows: 3 }
const ENGLISH = new Map([
  [PLATFORM.macintosh, 0],
  [PLATFORM.windows, 0x0409],
])
const LEGACY_FAMILY = 1
const TYPOGRAPHIC_FAMILY = 16

// Far beyond any real font. A crafted table can hold 65,535 names of 64 KiB each, minutes of work on the main thread.
const MAX_NAMES_TRIED = 256
const MAX_NAME_BYTES = 512

/** Wide is big-endian UTF-16, narrow is Latin-1. */
export function decodeName(bytes: Uint8Array, wide: boolean): string {
  if (!wide) return Buffer.from(bytes).toString('latin1')
  const wholeUnits = bytes.subarray(0, bytes.length - (bytes.length % 2))
  return Buffer.from(wholeUnits).swap16().toString('utf16le')
}

/** The typographic family before the legacy one unless `preferLegacy`, then English before the rest; may be empty. */
export function familyFromNameTable(
  view: DataView,
  bytes: Uint8Array,
  offset: number,
  preferLegacy = false,
): string {
  const count = view.getUint16(offset + 2)
  const storage = offset + view.getUint16(offset + 4)
  const preferredId = preferLegacy ? LEGACY_FAMILY : TYPOGRAPHIC_FAMILY
  const names = []
  for (let index = 0; index < count; index++) {
    const record = offset + 6 + index * 12
    const platform = view.getUint16(record)
    const nameId = view.getUint16(record + 6)
    if (nameId !== LEGACY_FAMILY && nameId !== TYPOGRAPHIC_FAMILY) continue
    if (platform !== PLATFORM.unicode && !ENGLISH.has(platform)) continue
    const english = ENGLISH.get(platform) === view.getUint16(record + 4)
    names.push({
      score: (nameId === preferredId ? 2 : 0) + (english ? 1 : 0),
      length: Math.min(view.getUint16(record + 8), MAX_NAME_BYTES),
      start: storage + view.getUint16(record + 10),
      wide: platform !== PLATFORM.macintosh,
    })
  }

  const bestFirst = names.toSorted((a, b) => b.score - a.score).slice(0, MAX_NAMES_TRIED)
  for (const { start, length, wide } of bestFirst) {
    const family = cleanFamily(decodeName(bytes.subarray(start, start + length), wide))
    if (family) return family
  }
  return ''
}
