/*
 * Describes what is told about the cloud connection: its current state, the plans on offer, and
 * how opening one ended. There are only types here, and `CalvestaDeepLinkEvent` joins a parsed
 * link to the outcome of opening its plan.
 */
import type { ServiceItem } from '../running-order/service-item.ts'
import type { DeepLink } from './deep-link.ts'

export type CalvestaErrorCode = 'cancelled' | 'timeout' | 'auth' | 'offline' | 'scope' | 'feature' | 'unknown'

/** The connection to the cloud service. */
export interface CalvestaStatus {
  state: 'disconnected' | 'connecting' | 'connected' | 'reauth'
  apiUrl: string
  church: { id: string; name: string; slug: string; logoUrl: string | null } | null
  user: { name: string; email: string } | null
  syncing: boolean
  lastSyncAt: string | null
  error: CalvestaErrorCode | null
  errorMessage?: string
  /** The sign-in survives a restart. */
  canPersist: boolean
}

/**
 * Enough to list a plan without its items, of which only the number is given.
 */
export interface CalvestaPlanSummary {
  id: string
  title: string
  serviceDate: string
  eventTitle: string | null
  itemCount: number
}

/**
 * Test `ok` first, then `error`: `church` can be read only after narrowing to "other-church".
 */
export type CalvestaOpenResult =
  | { ok: true; items: ServiceItem[]; title: string }
  | { ok: false; error: 'not-connected' | 'plan-missing' }
  | { ok: false; error: 'other-church'; church: string }

export interface CalvestaDeepLinkEvent {
  link: DeepLink
  /** Null for a link without a plan. */
  result: CalvestaOpenResult | null
}
