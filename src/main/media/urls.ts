import { assertMediaHash } from '../security/guards.ts'

export const MEDIA_SCHEME = 'media'
export const MEDIA_HOST = 'local'
const FONT_HOST = 'font'

/** Held against the text itself: a URL parser would first tidy away dot segments, an empty query or an empty port. */
const MEDIA_URL_RE = /^media:\/\/([a-z]+)\/([0-9a-f]{64})(?:#|$)/

function hashOfMediaUrl(url: string, wantedHost: string): string | null {
  const [, host, hash = null] = MEDIA_URL_RE.exec(url) ?? []
  return host === wantedHost ? hash : null
}

export const mediaUrlFor = (hash: string): string =>
  `${MEDIA_SCHEME}://${MEDIA_HOST}/${assertMediaHash(hash)}`

export const parseMediaUrl = (url: string): string | null => hashOfMediaUrl(url, MEDIA_HOST)

export const parseFontUrl = (url: string): string | null => hashOfMediaUrl(url, FONT_HOST)
