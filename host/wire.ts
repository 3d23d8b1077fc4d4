export interface Base64 {
  encode(bytes: Uint8Array): string
  decode(text: string): Uint8Array
}

/**
 * Messages as text, keeping what Electron's channels keep and JSON loses. On the wire every array is a pair
 * of a tag and a content. The source of this function also runs in the pages: it uses nothing outside itself.
 */
export function createWire(base64: Base64) {
  function mapValues(record: object, change: (value: unknown) => unknown): object {
    const changed: Record<string, unknown> = { ...record }
    for (const key in changed) changed[key] = change(changed[key])
    return changed
  }

  function pack(value: unknown): unknown {
    if (value === undefined) return ['undefined']
    if (typeof value === 'number' && !Number.isFinite(value)) return ['number', String(value)]
    if (typeof value === 'function' || typeof value === 'symbol')
      throw new Error('An object could not be cloned.')
    if (typeof value !== 'object' || value === null) return value
    if (Array.isArray(value)) return ['list', Array.from(value, pack)]
    if (value instanceof Uint8Array) return ['bytes', base64.encode(value)]
    if (value instanceof ArrayBuffer) return ['buffer', pack(new Uint8Array(value))]
    if (value instanceof Date) return ['date', pack(value.getTime())]
    if (value instanceof Map) return ['map', pack([...value])]
    if (value instanceof Set) return ['set', pack([...value])]
    return mapValues(value, pack)
  }

  const readers = {
    undefined: () => undefined,
    number: Number,
    list: (items: unknown[]) => items.map(unpack),
    bytes: (text: string) => base64.decode(text),
    buffer: (bytes: unknown) => (unpack(bytes) as Uint8Array).buffer,
    date: (time: unknown) => new Date(unpack(time) as number),
    map: (entries: unknown) => new Map(unpack(entries) as [unknown, unknown][]),
    set: (items: unknown) => new Set(unpack(items) as unknown[]),
  }

  function unpack(value: unknown): unknown {
    if (typeof value !== 'object' || value === null) return value
    if (!Array.isArray(value)) return mapValues(value, unpack)
    const [tag, content] = value as [keyof typeof readers, never]
    return readers[tag](content)
  }

  return {
    write: (message: unknown): string => JSON.stringify(pack(message)),
    read: (text: string): unknown => unpack(JSON.parse(text)),
  }
}
