/*
 * Turns a hash and an extension into the place of a stored file, and throws rather than answer a
 * path outside the root.
 */
import { join } from 'node:path'
import { assertMediaHash } from '../security/guards.ts'
import { isPathInside } from '../security/trust.ts'
import { mediaKindForExt } from './file-types.ts'

export function mediaRelativePath(hash: string, ext: string): string {
  assertMediaHash(hash)
  if (ext !== ext.toLowerCase() || !mediaKindForExt(ext)) throw new Error('Invalid media extension')
  // A hash that starts with "ab" goes into the folder "ab", which spreads the files over at most
  // 256 folders.
  return join(hash.slice(0, 2), `${hash}.${ext}`)
}

export function resolveMediaFile(root: string, hash: string, ext: string): string {
  const file = join(root, mediaRelativePath(hash, ext))
  if (!isPathInside(root, file)) throw new Error('Media path escapes the media root')
  return file
}
