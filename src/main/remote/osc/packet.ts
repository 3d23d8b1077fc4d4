// OSC 1.0 as it arrives in a datagram. Time tags are skipped: everything runs on arrival.

export type OscArg = number | string | boolean | null

export interface OscMessage {
  address: string
  args: OscArg[]
}

const BUNDLE_TAG = '#bundle\0'
const BUNDLE_HEAD_BYTES = 16
const MAX_DEPTH = 4

/** One for all: collecting a stack for every bad datagram would make a flood of them expensive. */
const MALFORMED = new Error('Malformed OSC packet')

const padded = (length: number) => Math.ceil(length / 4) * 4

function readMessage(bytes: Buffer): OscMessage {
  let position = 0

  /** Answers where the skipped bytes begin. */
  function skip(length: number): number {
    if (length < 0 || position + length > bytes.length) throw MALFORMED
    position += padded(length)
    return position - padded(length)
  }

  function readString(): string {
    const end = bytes.indexOf(0, position)
    if (end < 0) throw MALFORMED
    return bytes.toString('utf8', skip(end + 1 - position), end)
  }

  function readArgument(tag: string): OscArg {
    switch (tag) {
      case 'i':
        return bytes.readInt32BE(skip(4))
      case 'f':
        return bytes.readFloatBE(skip(4))
      case 'd':
        return bytes.readDoubleBE(skip(8))
      case 'h':
        return Number(bytes.readBigInt64BE(skip(8)))
      case 's':
      case 'S':
        return readString()
      case 'b':
        skip(bytes.readInt32BE(skip(4)))
        return null
      case 'T':
      case 'F':
        return tag === 'T'
      case 'N':
      case 'I':
        return null
      default:
        throw MALFORMED
    }
  }

  const address = readString()
  const tags = position < bytes.length ? readString() : ','
  if (!address.startsWith('/') || !tags.startsWith(',')) throw MALFORMED
  return { address, args: Array.from(tags.slice(1), readArgument) }
}

function readPacket(bytes: Buffer, depth: number, messages: OscMessage[]): void {
  if (depth > MAX_DEPTH) throw MALFORMED
  if (bytes.length < BUNDLE_HEAD_BYTES || bytes.toString('latin1', 0, BUNDLE_TAG.length) !== BUNDLE_TAG) {
    messages.push(readMessage(bytes))
    return
  }
  for (let position = BUNDLE_HEAD_BYTES; position + 4 <= bytes.length;) {
    const start = position + 4
    position = start + bytes.readInt32BE(position)
    if (position <= start || position > bytes.length) throw MALFORMED
    readPacket(bytes.subarray(start, position), depth + 1, messages)
  }
}

/** Every message of the datagram in order, or none at all when any part of it is malformed. */
export function parseOscPacket(bytes: Buffer): OscMessage[] {
  const messages: OscMessage[] = []
  try {
    readPacket(bytes, 0, messages)
    return messages
  } catch {
    return []
  }
}
