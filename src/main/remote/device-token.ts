import { createHash, randomBytes } from 'node:crypto'
import { matches } from '#core/parse.ts'

const TOKEN_PREFIX = 'qpd_'
const TOKEN_RE = new RegExp(String.raw`^${TOKEN_PREFIX}[\w-]{43}$`)

export const generateDeviceToken = (): string => TOKEN_PREFIX + randomBytes(32).toString('base64url')

export const isWellFormedToken = (value: unknown): value is string => matches(TOKEN_RE, value)

/** The only form in which a token is stored or looked up. */
export const hashToken = (token: string): string => createHash('sha256').update(token).digest('hex')

/** Of every `Authorization` header of a request: more than one is refused. */
export function parseBearer(headers: readonly string[] | undefined): string | null {
  const token = headers?.length === 1 && /^Bearer (\S+)$/.exec(headers[0]?.trim() ?? '')?.[1]
  return isWellFormedToken(token) ? token : null
}
