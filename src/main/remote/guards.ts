// Browsers send no `Sec-Fetch-Site` to a plain-HTTP address on the LAN, so these checks alone keep other sites out.
import { isIP } from 'node:net'
import { LOOPBACK_HOSTS } from '../security/trust.ts'

/** A name that somebody else's DNS could point at this machine never passes. */
export function isAllowedHost(host: string | undefined, port: number, lan: boolean): boolean {
  const [, name, hostPort] = /^(\[[\da-f:.]+\]|[^:]+):(\d+)$/i.exec(host ?? '') ?? []
  if (!name || Number(hostPort) !== port) return false
  return LOOPBACK_HOSTS.includes(name.toLowerCase()) || (lan && isIP(name.replace(/^\[(.*)\]$/, '$1')) !== 0)
}

export const isSameOrigin = (origin: string | undefined, host: string | undefined): boolean =>
  origin === undefined || origin === `http://${host}`

/** No form can send this type, and a script of another site needs a preflight for it. */
export const isJsonContentType = (contentType: string | undefined): boolean =>
  /^application\/json\s*(;|$)/i.test(contentType?.trim() ?? '')

export const isStageAllowed = (method: string | undefined, path: string): boolean =>
  method === 'GET' && (path === '/state' || path === '/events')
