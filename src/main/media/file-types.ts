/*
 * Decides which files the library takes, and as what kind. Names are judged by their extension,
 * while image data that comes without a name is judged by its first bytes.
 */
import { extname } from 'node:path'
import { MEDIA_KINDS, type MediaKind } from '#core/library/media.ts'
import { MIB } from '#core/limits.ts'

export const IMAGE_EXTENSIONS = ['jpg', 'jpeg', 'png', 'gif', 'bmp', 'webp', 'svg', 'avif'] as const
export const VIDEO_EXTENSIONS = ['mp4', 'webm', 'mov', 'm4v', 'mkv', 'avi', 'ogv'] as const
export const AUDIO_EXTENSIONS = ['mp3', 'm4a', 'aac', 'wav', 'ogg', 'oga', 'opus', 'flac'] as const

export const MEDIA_EXTENSIONS: Record<MediaKind, readonly string[]> = {
  image: IMAGE_EXTENSIONS,
  video: VIDEO_EXTENSIONS,
  audio: AUDIO_EXTENSIONS,
}

export const IMAGE_BYTES_MAX = 30 * MIB

const PNG_SIGNATURE = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]
const JPEG_SIGNATURE = [0xff, 0xd8, 0xff]

/**
 * Expects the extension without its dot, in any case, so "JPG" is an image. Null means that the
 * library does not take it.
 */
export function mediaKindForExt(ext: string): MediaKind | null {
  return MEDIA_KINDS.find((kind) => MEDIA_EXTENSIONS[kind].includes(ext.toLowerCase())) ?? null
}

/** The name's extension in lower case, when the library takes files of that type. */
export function normalizeExt(fileName: string): string | null {
  // "Photo.JPG" gives "jpg". A name without an extension gives an empty text, which belongs to no
  // kind.
  const ext = extname(fileName).slice(1).toLowerCase()
  return mediaKindForExt(ext) ? ext : null
}

export function imageBytesExt(bytes: unknown): 'png' | 'jpg' | null {
  if (!(bytes instanceof Uint8Array)) return null
  // The lower limit is the longer signature and holds for JPEG too. Exactly the maximum size is
  // still accepted.
  if (bytes.length < PNG_SIGNATURE.length || bytes.length > IMAGE_BYTES_MAX) return null
  const startsWith = (signature: number[]) => signature.every((byte, index) => bytes[index] === byte)
  if (startsWith(PNG_SIGNATURE)) return 'png'
  return startsWith(JPEG_SIGNATURE) ? 'jpg' : null
}
