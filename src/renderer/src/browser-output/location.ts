/*
 * Parses a browser output's page address and builds the event, media and font addresses belonging
 * to it.
 */
import { type FileUrl, fileUrl } from '#render/file-url.ts'

export interface BrowserOutputLocation {
  outputId: string
  /** It travels in every address, since neither a browser source nor an event stream can send a header. */
  key: string
}

export function browserOutputLocation({
  pathname,
  search,
}: Pick<Location, 'pathname' | 'search'>): BrowserOutputLocation | null {
  // Accepts exactly one segment after /output/, with an optional trailing slash.
  const segment = /^\/output\/([^/]+)\/?$/.exec(pathname)?.[1]
  const key = new URLSearchParams(search).get('k')
  if (!segment || !key) return null
  try {
    // A malformed escape such as %E0 makes decodeURIComponent throw. The key is already decoded by
    // URLSearchParams.
    return { outputId: decodeURIComponent(segment), key }
  } catch {
    return null
  }
}

/**
 * Encoding again keeps an id like 'a/b' in one segment, as 'a%2Fb'.
 */
const path = ({ outputId }: BrowserOutputLocation) => `/output/${encodeURIComponent(outputId)}`
const query = ({ key }: BrowserOutputLocation) => `?k=${encodeURIComponent(key)}`

export const outputEventsUrl = (at: BrowserOutputLocation): string => `${path(at)}/events${query(at)}`
export const outputMediaUrl = (at: BrowserOutputLocation): FileUrl => fileUrl(`${path(at)}/media/`, query(at))
export const outputFontUrl = (at: BrowserOutputLocation): FileUrl => fileUrl(`${path(at)}/font/`, query(at))
