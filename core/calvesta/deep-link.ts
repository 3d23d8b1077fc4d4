/*
 * Turns a link into the church and plan it names, or into null when the scheme, the action or
 * either value fails its check.
 */
import { isValidId } from '../ids.ts'
import { matches } from '../parse.ts'

export const DEEP_LINK_SCHEME = 'calvesta-orvanta'

/** `calvesta-orvanta://open?church=<slug>&plan=<id>` */
export interface DeepLink {
  church: string
  plan: string | null
}

/**
 * One to 64 characters, with no hyphen at either end.
 */
export const isValidSlug = (value: unknown): value is string =>
  matches(/^[a-z0-9](?:[a-z0-9-]{0,62}[a-z0-9])?$/, value)

export function parseDeepLink(text: string): DeepLink | null {
  const url = URL.parse(text)
  if (url?.protocol !== `${DEEP_LINK_SCHEME}:`) return null
  const action = url.host || url.pathname.replace(/^\/+/, '')
  const church = url.searchParams.get('church')
  const plan = url.searchParams.get('plan')
  return action === 'open' && isValidSlug(church) && (plan === null || isValidId(plan))
    ? { church, plan }
    : null
}
