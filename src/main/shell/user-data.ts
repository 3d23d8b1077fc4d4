import { join } from 'node:path'
import { PRODUCT_NAME } from '#core/brand/product.ts'

/** The former product name and the former package name. */
export const LEGACY_USER_DATA_DIRS = ['Pewlight', 'pewlight']

/** A directory without any of these holds only the platform's caches. */
export const LIBRARY_MARKERS = ['orvanta.sqlite', 'songs.json', 'service.json', 'themes.json']

/** A library made under the former name stays where it is. */
export function resolveUserDataDir(appData: string, exists: (path: string) => boolean): string {
  const holdsLibrary = (name: string) => LIBRARY_MARKERS.some((marker) => exists(join(appData, name, marker)))
  return join(appData, [PRODUCT_NAME, ...LEGACY_USER_DATA_DIRS].find(holdsLibrary) ?? PRODUCT_NAME)
}
