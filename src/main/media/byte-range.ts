/** Both ends belong to it. */
export interface ByteRange {
  start: number
  end: number
}

/** Null asks for the whole file: no header, or one that is not a single range of bytes. */
export function parseRange(header: string | null | undefined, size: number): ByteRange | 'invalid' | null {
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(header?.trim() ?? '') ?? []
  if (!first && !last) return null
  const start = first ? Number(first) : Math.max(0, size - Number(last))
  const end = first && last ? Math.min(Number(last), size - 1) : size - 1
  return start <= end ? { start, end } : 'invalid'
}
