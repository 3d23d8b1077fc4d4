import { isMediaHash } from '#core/ids.ts'

/** The address of a library file by its hash; empty when the page cannot have it. */
export type FileUrl = (hash: string) => string

/** Only a real hash gets an address, so that a crafted name reaches no other path. */
export const fileUrl =
  (before: string, after = ''): FileUrl =>
  (hash) =>
    isMediaHash(hash) ? before + hash + after : ''

export const defaultMediaUrl = fileUrl('media://local/')
export const defaultFontUrl = fileUrl('media://font/')
