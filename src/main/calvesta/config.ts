import { DEFAULT_API_URL } from '#core/brand/product.ts'
import { LOOPBACK_HOSTS } from '../security/trust.ts'

export const API_URL_ENV = 'ORVANTA_CALVESTA_API_URL'
export const ORVANTA_CLIENT_ID = 'calvesta-orvanta'
export const ORVANTA_SCOPE = 'calvesta:read calvesta:write'
/** The service ignores the port of a loopback redirect (RFC 8252, section 7.3). */
export const REDIRECT_PATH = '/callback'

/** A bare origin to which tokens may be sent: https, or http that never leaves this computer. */
export function normalizeApiUrl(raw: unknown): string | null {
  const url = typeof raw === 'string' && raw.length <= 300 ? URL.parse(raw.trim()) : null
  if (!url || url.username || url.password || url.search || url.hash || url.pathname !== '/') return null
  const isLocal = url.protocol === 'http:' && LOOPBACK_HOSTS.includes(url.hostname)
  return url.protocol === 'https:' || isLocal ? url.origin : null
}

export const resolveApiUrl = (env: NodeJS.ProcessEnv): string =>
  normalizeApiUrl(env[API_URL_ENV]) ?? DEFAULT_API_URL

/** The audience of the tokens. */
export const orvantaResource = (apiUrl: string): string => `${apiUrl}/api/orvanta`

export const clientHeader = (appVersion: string): string =>
  `orvanta/${appVersion.replace(/[^0-9A-Za-z.+-]/g, '').slice(0, 32) || '0'}`
