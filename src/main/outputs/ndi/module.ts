import { asRecord } from '#core/parse.ts'
import { messageOf } from '../../support/message-of.ts'

export const FOURCC_BGRX = 0x58524742
export const FOURCC_BGRA = 0x41524742
export const FRAME_FORMAT_PROGRESSIVE = 1

export interface NdiVideoFrame {
  xres: number
  yres: number
  frameRateN: number
  frameRateD: number
  fourCC: number
  pictureAspectRatio: number
  frameFormatType: number
  lineStrideBytes: number
  data: Buffer
}

export interface NdiSender {
  /** Settles once the module no longer reads the frame's pixels. */
  video(frame: NdiVideoFrame): Promise<void>
  connections(): number
  /** Settles once the source has left the network. */
  destroy(): Promise<void>
}

export interface NdiModule {
  send(params: { name: string; clockVideo?: boolean; clockAudio?: boolean }): Promise<NdiSender>
}

let probe: { module: NdiModule | null } | undefined

/** Tries once per process and never throws. */
export function loadNdi(load: () => unknown): NdiModule | null {
  if (probe) return probe.module
  try {
    const module = load()
    if (typeof asRecord(module).send !== 'function') throw new Error('unexpected module shape')
    probe = { module: module as NdiModule }
  } catch (error) {
    console.warn('[ndi] not available:', messageOf(error))
    probe = { module: null }
  }
  return probe.module
}

/** Null while nobody has asked for the module. */
export const ndiProbeResult = (): boolean | null => (probe ? probe.module !== null : null)
