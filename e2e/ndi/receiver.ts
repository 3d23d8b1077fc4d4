import { readFileSync } from 'node:fs'
import { hostname } from 'node:os'
import { promisify } from 'node:util'
import koffi from 'koffi'
import { type AddressedFrame, FRAME_LAYOUT } from '../../src/main/outputs/ndi/runtime.ts'
import { RUNTIME_FILE } from './own-network.ts'

/** The ports of the sources in this network, in the order of their making: without the system's daemon none is discovered. */
export function sourcePorts(): number[] {
  const listening = readFileSync('/proc/net/tcp', 'utf8').matchAll(/ 0{8}:(\w{4}) 0{8}:0000 0A /g)
  const ports = Array.from(listening, ([, port = '']) => Number.parseInt(port, 16))
  return ports.filter((port) => port > 5960 && port < 6000).toSorted((a, b) => a - b)
}

const BGRX_OR_BGRA = 0
const FULL_BANDWIDTH = 100
const VIDEO_FRAME = 1
const WAIT_MS = 200

const library = koffi.load(RUNTIME_FILE)
const frameType = koffi.pointer(koffi.struct(FRAME_LAYOUT))
const source = koffi.struct({ name: 'str', address: 'str' })
const settings = koffi.struct({ source, colour: 'int', bandwidth: 'int', fields: 'bool', name: 'str' })
const create = library.func('NDIlib_recv_create_v3', 'void *', [koffi.pointer(settings)])
const capture = library.func('NDIlib_recv_capture_v2', 'int', [
  'void *',
  koffi.out(frameType),
  'void *',
  'void *',
  'uint32',
])
const captureLater = promisify<unknown, unknown, null, null, number, number>(capture.async)
const free = library.func('NDIlib_recv_free_video_v2', 'void', ['void *', frameType])
const destroy = library.func('NDIlib_recv_destroy', 'void', ['void *'])
library.func('NDIlib_initialize', 'bool', [])()

/** What a mixer would get of a source on this computer. */
export class Receiver {
  readonly #handle: unknown

  constructor(sourceName: string, port: number) {
    this.#handle = create({
      source: { name: `${hostname().toUpperCase()} (${sourceName})`, address: `127.0.0.1:${port}` },
      colour: BGRX_OR_BGRA,
      bandwidth: FULL_BANDWIDTH,
      fields: false,
      name: null,
    })
  }

  /** What `look` makes of the next frame, whose pixels last only that long; undefined when none comes. */
  async next<T>(look: (frame: AddressedFrame, pixels: Uint8Array) => T): Promise<T | undefined> {
    const frame = {} as AddressedFrame
    const kind = await captureLater(this.#handle, frame, null, null, WAIT_MS)
    if (kind !== VIDEO_FRAME) return undefined
    try {
      return look(frame, new Uint8Array(koffi.view(frame.data, frame.lineStrideBytes * frame.yres)))
    } finally {
      free(this.#handle, frame)
    }
  }

  [Symbol.dispose] = () => void destroy(this.#handle)
}
