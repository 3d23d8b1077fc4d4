const BYTE_ORDER_MARKS = [
  { encoding: 'utf-8', mark: [0xef, 0xbb, 0xbf] },
  { encoding: 'utf-16le', mark: [0xff, 0xfe] },
  { encoding: 'utf-16be', mark: [0xfe, 0xff] },
]

const DECLARED_ENCODING = /^\s*<\?xml\s[^>]*?encoding=["'](?!utf)([\w-]+)/i

/** Undefined for an unknown encoding too. */
function decodeStrictly(bytes: Uint8Array, encoding: string): string | undefined {
  try {
    return new TextDecoder(encoding, { fatal: true }).decode(bytes)
  } catch {
    return undefined
  }
}

/** An old XML file names its code page; the others are taken for Western. */
function decodeCodePage(bytes: Uint8Array): string {
  const western = new TextDecoder('windows-1252').decode(bytes)
  const [, declared] = DECLARED_ENCODING.exec(western) ?? []
  return (declared && decodeStrictly(bytes, declared)) || western
}

/** By its byte-order mark, else as UTF-8. What a file says of itself is believed only when it is neither. */
export function decodeSongText(bytes: Uint8Array): string {
  const marked = BYTE_ORDER_MARKS.find(({ mark }) => mark.every((byte, index) => bytes[index] === byte))
  if (marked) return new TextDecoder(marked.encoding).decode(bytes)
  return decodeStrictly(bytes, 'utf-8') ?? decodeCodePage(bytes)
}
