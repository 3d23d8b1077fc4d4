import { isAbsolute, relative, resolve } from 'node:path'
import { fileURLToPath } from 'node:url'

/** Where the application's own pages come from. */
export interface RendererLocation {
  /** The development server; always null in an installed application. */
  devUrl: string | null
  rendererDir: string
}

/** As the URL parser spells them. */
export const LOOPBACK_HOSTS: readonly string[] = ['localhost', '127.0.0.1', '[::1]']

export function isPathInside(parent: string, child: string): boolean {
  const path = relative(resolve(parent), resolve(child))
  return !path.startsWith('..') && !isAbsolute(path)
}

export function isTrustedRendererUrl(address: string, { devUrl, rendererDir }: RendererLocation): boolean {
  const url = URL.parse(address)
  if (!url) return false
  // Every address without a host has the origin "null", which must not count as the same.
  if (devUrl && url.origin !== 'null' && url.origin === URL.parse(devUrl)?.origin) return true
  if (url.protocol !== 'file:') return false
  try {
    return isPathInside(rendererDir, fileURLToPath(url))
  } catch {
    return false
  }
}

export function isSafeExternalUrl(address: string): boolean {
  const url = URL.parse(address)
  return url?.protocol === 'https:' || (url?.protocol === 'http:' && LOOPBACK_HOSTS.includes(url.hostname))
}
