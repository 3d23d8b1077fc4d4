/**
 * Carries structured messages as JSON text through one factory, whose byte encoding is passed in.
 * `write` packs a message recursively into plain JSON values and `{ $kind, content }` records;
 * `read` parses the text and turns each record back through the reader its `$kind` names. Packing
 * copies only what it changes, while unpacking works on the parsed tree itself. A kind that `pack`
 * emits therefore needs a reader of the same name.
 */
export interface Base64 {
  encode(bytes: Uint8Array): string
  decode(text: string): Uint8Array
}

/**
 * Messages as text, keeping what Electron's channels keep and JSON loses: such a value travels as a record with a
 * `$kind`. The source of this function also runs in the pages: it uses nothing outside itself.
 */
export function createWire(base64: Base64) {
  type Fields = Record<string | number, unknown>

  /** Most messages are plain JSON throughout, and those are not copied. */
  function mapValues(source: Fields, change: (value: unknown) => unknown): unknown {
    let result = source
    function visit(key: string | number): void {
      const value = change(source[key])
      if (value === source[key]) return
      // Copied at the first change only, so the sender's own message is never altered.
      if (result === source) result = (Array.isArray(source) ? [...source] : { ...source }) as Fields
      result[key] = value
    }
    // Counting by index also visits the holes of a sparse array, which become `undefined` records
    // instead of JSON's null.
    if (Array.isArray(source)) for (let index = 0; index < source.length; index++) visit(index)
    else for (const key in source) visit(key)
    return result
  }

  const wrap = ($kind: keyof typeof readers, content?: unknown) => ({ $kind, content })

  function pack(value: unknown): unknown {
    if (value === undefined) return wrap('undefined')
    if (typeof value === 'number' && !Number.isFinite(value)) return wrap('number', String(value))
    if (typeof value === 'function' || typeof value === 'symbol')
      throw new Error('An object could not be cloned.')
    if (typeof value !== 'object' || value === null) return value
    // A plain object with a `$kind` of its own falls through to the last line: `{ $kind: 'x' }`
    // becomes a record of the entries `[['$kind', 'x']]`, so `unpack` cannot take it for a
    // wrapper.
    if (Array.isArray(value) || (value.constructor === Object && !('$kind' in value)))
      return mapValues(value as Fields, pack)
    if (value instanceof Uint8Array) return wrap('bytes', base64.encode(value))
    if (value instanceof ArrayBuffer) return wrap('buffer', pack(new Uint8Array(value)))
    // The time is packed too, because an invalid date has the time NaN.
    if (value instanceof Date) return wrap('date', pack(value.getTime()))
    if (value instanceof Map) return wrap('map', pack([...value]))
    if (value instanceof Set) return wrap('set', pack([...value]))
    return wrap('record', pack(Object.entries(value)))
  }

  const readers = {
    undefined: () => undefined,
    number: Number,
    bytes: (text: string) => base64.decode(text),
    buffer: (bytes: unknown) => (unpack(bytes) as Uint8Array).buffer,
    date: (time: unknown) => new Date(unpack(time) as number),
    map: (entries: unknown) => new Map(unpack(entries) as [unknown, unknown][]),
    set: (items: unknown) => new Set(unpack(items) as unknown[]),
    record: (entries: unknown) => Object.fromEntries(unpack(entries) as [string, unknown][]),
  }

  /** In place: what was parsed belongs to nobody else. */
  function unpack(value: unknown): unknown {
    if (typeof value !== 'object' || value === null) return value
    const fields = value as Fields
    if ('$kind' in fields) return readers[fields.$kind as keyof typeof readers](fields.content as never)
    for (const key of Array.isArray(value) ? value.keys() : Object.keys(value))
      fields[key] = unpack(fields[key])
    return value
  }

  return {
    write: (message: unknown): string => JSON.stringify(pack(message)),
    // A wrapped value leaves the quoted key in the text, so text without it needs no walk.
    read: (text: string): unknown => (text.includes('"$kind"') ? unpack(JSON.parse(text)) : JSON.parse(text)),
  }
}
