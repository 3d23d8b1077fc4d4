// Font files with just the tables that the library reads.

export interface NameRecord {
  text: string
  /** 1 is the legacy family, 16 the typographic one. */
  id?: number
  /**
   * Defaults to 3, Windows, whose text is written as big-endian UTF-16; 1 is Macintosh, written as
   * Latin-1.
   */
  platform?: number
  /**
   * Defaults to US English on Windows and to 0 elsewhere.
   */
  language?: number
}

export interface FontSpec {
  names: NameRecord[]
  weight?: number
  width?: number
  italic?: boolean
  axis?: [min: number, max: number]
}

/**
 * Font files are big-endian. The swap assumes that the machine running the tests is little-endian.
 */
function words(...values: number[]): Buffer {
  return Buffer.from(Uint16Array.from(values).buffer).swap16()
}

/**
 * High half first. Uint16Array keeps the low 16 bits of each value, so no mask is needed.
 */
const long = (value: number) => words(value >> 16, value)

function nameTable(names: NameRecord[]): Buffer {
  const texts: Buffer[] = []
  const records = names.map(({ text, id = 1, platform = 3, language = platform === 3 ? 0x0409 : 0 }) => {
    const bytes = platform === 1 ? Buffer.from(text, 'latin1') : Buffer.from(text, 'utf16le').swap16()
    const offset = Buffer.concat(texts).length
    texts.push(bytes)
    return words(platform, 1, language, id, bytes.length, offset)
  })
  return Buffer.concat([words(0, names.length, 6 + 12 * names.length), ...records, ...texts])
}

/**
 * The default value equals the minimum, and the last zero fills both flags and name id. The result
 * is the 20 bytes that the fvar header states.
 */
const axisRecord = (tag: string, min: number, max: number) =>
  Buffer.concat([Buffer.from(tag), ...[min, min, max, 0].map((value) => long(value * 65536))])

/**
 * Tables follow the directory without padding, and checksums are left at zero.
 */
export function sfnt(tables: Record<string, Buffer>): Buffer<ArrayBuffer> {
  const entries = Object.entries(tables)
  // The first table starts after the 12-byte header and 16 bytes for each directory entry.
  let end = 12 + 16 * entries.length
  const directory = entries.flatMap(([tag, { length }]) => {
    end += length
    return [Buffer.from(tag), long(0), long(end - length), long(length)]
  })
  return Buffer.concat([words(1, 0, entries.length, 0, 0, 0), ...directory, ...Object.values(tables)])
}

export function fontFile({ names, weight = 400, width = 5, italic = false, axis }: FontSpec) {
  // The filler brings the style flags to byte 62, where OS/2 keeps them: bit 0 is italic, 0x40 is
  // regular.
  const os2 = Buffer.concat([words(4, 0, weight, width), Buffer.alloc(54), words(italic ? 1 : 0x40)])
  const fvar = axis && [
    words(1, 0, 16, 2, 2, 20, 0, 0),
    axisRecord('wght', ...axis),
    axisRecord('wdth', 75, 125),
  ]
  return sfnt({ 'OS/2': os2, ...(fvar && { fvar: Buffer.concat(fvar) }), name: nameTable(names) })
}

export const fontOf = (family: string, style: Omit<FontSpec, 'names'> = {}) =>
  fontFile({ names: [{ text: family }], ...style })
