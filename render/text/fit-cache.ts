/**
 * Remembers the scale found for each fitted text under a string key, and tells subscribers when
 * all of them are dropped.
 */
const MAX_CACHED_FITS = 1000

const fits = new Map<string, number>()
const listeners = new Set<() => void>()

export const cachedFit = (key: string): number | undefined => fits.get(key)

export function rememberFit(key: string, scale: number): void {
  // A Map keeps insertion order, so the first key is the one stored first; reading a fit does not
  // renew it.
  const [oldest] = fits.keys()
  if (oldest !== undefined && fits.size >= MAX_CACHED_FITS) fits.delete(oldest)
  fits.set(key, scale)
}

/** Texts on the screen are fitted again too. */
export function clearFitCache(): void {
  // Emptied before the calls, because a listener may look up its key at once and has to miss.
  fits.clear()
  for (const listener of listeners) listener()
}

export function onFitCacheCleared(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}
