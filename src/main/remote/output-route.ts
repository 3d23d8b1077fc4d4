/*
 * Turns a path under /output/ into a typed route, or null when any part fails its check, so
 * callers get names and hashes already tested.
 */
import { isMediaHash, isValidId } from '#core/ids.ts'

const ASSET_RE = /^[A-Za-z0-9][\w.-]{0,127}\.(js|css|woff2|woff|ttf|png|svg|jpg|webp)$/

export type OutputRoute =
  | { type: 'asset'; file: string }
  | { type: 'page' | 'events'; outputId: string }
  | { type: 'media' | 'font'; outputId: string; hash: string }

/** The path keeps its percent escapes, so that none can turn into a slash or a dot. */
export function matchOutputRoute(path: string): OutputRoute | null {
  const file = /^\/output\/assets\/([^/]+)$/.exec(path)?.[1]
  if (file) return ASSET_RE.test(file) && !file.includes('..') ? { type: 'asset', file } : null

  const [, outputId, events, type, hash] =
    /^\/output\/([^/]+)(?:\/(events)|\/(media|font)\/([^/]+))?\/?$/.exec(path) ?? []
  // A path that fits no pattern leaves outputId undefined, and this check is what turns it into
  // null.
  if (!isValidId(outputId)) return null
  if (type === 'media' || type === 'font') return isMediaHash(hash) ? { type, outputId, hash } : null
  return { type: events ? 'events' : 'page', outputId }
}
