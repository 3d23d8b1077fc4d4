import { createRequire } from 'node:module'
import type * as Koffi from 'koffi'
import type { NdiModule, NdiVideoFrame } from './module.ts'

export type SenderSettings = Parameters<NdiModule['send']>[0]

/** A frame whose pixels are given by their address in this process. */
export type AddressedFrame = Omit<NdiVideoFrame, 'data'> & { data: bigint }

/** The runtime then makes the time code itself. */
const NO_TIME_CODE = 2n ** 63n - 1n

/** The members of a video frame, in the runtime's order. */
export const FRAME_LAYOUT = {
  xres: 'int',
  yres: 'int',
  fourCC: 'uint32',
  frameRateN: 'int',
  frameRateD: 'int',
  pictureAspectRatio: 'float',
  frameFormatType: 'int',
  timeCode: 'int64',
  data: 'void *',
  lineStrideBytes: 'int',
  metadata: 'void *',
  timeStamp: 'int64',
}

/** Native code: it cannot be bundled, and most churches never need it loaded. */
const loadKoffi = () => createRequire(import.meta.url)('koffi') as typeof Koffi

/** The calls of the NDI runtime in `file`. Each blocks its thread. Throws when the file is no usable runtime. */
export function openRuntime(file: string) {
  const koffi = loadKoffi()
  const library = koffi.load(file)
  const pointerTo = (layout: Record<string, string>) => koffi.pointer(koffi.struct(layout))
  const settings = pointerTo({ name: 'str', groups: 'str', clockVideo: 'bool', clockAudio: 'bool' })
  const initialize = library.func('NDIlib_initialize', 'bool', [])
  const create = library.func('NDIlib_send_create', 'void *', [settings])
  const video = library.func('NDIlib_send_send_video_v2', 'void', ['void *', pointerTo(FRAME_LAYOUT)])
  const connections = library.func('NDIlib_send_get_no_connections', 'int', ['void *', 'uint32'])
  const destroy = library.func('NDIlib_send_destroy', 'void', ['void *'])
  if (!initialize()) throw new Error('the NDI runtime does not support this processor')

  return {
    addressOf: (pixels: Buffer): bigint => koffi.address(pixels),

    createSender({ name, clockVideo = false, clockAudio = false }: SenderSettings) {
      const handle: unknown = create({ name, groups: null, clockVideo, clockAudio })
      if (!handle) throw new Error(`The NDI runtime refused the source "${name}"`)
      return {
        video: (frame: AddressedFrame) =>
          void video(handle, { ...frame, timeCode: NO_TIME_CODE, metadata: null, timeStamp: 0 }),
        connections: () => Number(connections(handle, 0)),
        destroy: () => void destroy(handle),
      }
    },
  }
}

export type NdiRuntime = ReturnType<typeof openRuntime>
