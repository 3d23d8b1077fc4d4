/** No dot, slash, colon or percent sign: an id can never become a piece of a path. */
export const ITEM_ID_RE = /^[A-Za-z0-9][\w-]{0,127}$/
export const MAX_ID_LENGTH = 128

/** The SHA-256 of a file's content. */
export const MEDIA_HASH_RE = /^[0-9a-f]{64}$/

export const isValidId = (value: unknown): value is string =>
  typeof value === 'string' && ITEM_ID_RE.test(value)

export const isMediaHash = (value: unknown): value is string =>
  typeof value === 'string' && MEDIA_HASH_RE.test(value)

export const validId = (value: unknown): string | undefined => (isValidId(value) ? value : undefined)
