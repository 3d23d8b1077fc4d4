// What the cloud service sends. The checks look only at what a record cannot be stored without.
import { isValidId } from '../ids.ts'
import { asRecord, isFiniteNumber, isList, isOneOf } from '../parse.ts'

export interface OrvantaMe {
  user: { id: string; name: string; email: string }
  church: { id: string; name: string; slug: string; logoUrl?: string | null }
}

/** One version of a song or a plan. */
export interface Version {
  id: string
  /**
   * Decides between two versions of one id, and between a version and a deletion.
   */
  updatedAt: string
}

export interface OrvantaSong extends Version {
  title: string
  author?: string | null
  ccliNumber?: string | null
  copyright?: string | null
  defaultKey?: string | null
  tags?: string[]
  lyrics?: string | null
  chordPro?: string | null
}

/**
 * Both the type and the runtime check come from this list. A plan with a kind that is not in it is
 * refused whole, so a new kind has to be added here before such plans can be stored.
 */
export const PLAN_KINDS = ['SONG', 'READING', 'SERMON', 'NOTE', 'PRAYER', 'OFFERING'] as const

export interface OrvantaPlanItem {
  id: string
  order: number
  kind: (typeof PLAN_KINDS)[number]
  title: string
  /**
   * The service's id, not the local one. If no stored song answers to it, the item gets a single
   * slide with its title.
   */
  songId?: string | null
  songKey?: string | null
  /**
   * Rounded to whole minutes when the plan becomes a running order; null counts as no length.
   */
  durationMin?: number | null
  details?: string | null
  assigneeName?: string | null
}

export interface OrvantaPlan extends Version {
  title: string
  serviceDate: string
  notes?: string | null
  /**
   * `validPlan` does not look at the event, so `planToServiceItems` tests `startAt` itself and
   * plans no times without a valid one.
   */
  event?: { id: string; title: string; startAt: string } | null
  items: OrvantaPlanItem[]
}

export interface Tombstone {
  id: string
  deletedAt: string
}

export type SyncScope = 'songs' | 'plans'

/**
 * The entries are `unknown` by default because `isSyncPage` checks only the page around them.
 * `validSong`, `validPlan` and `validTombstone` narrow them one by one, and `dedupePage` needs
 * them narrowed.
 */
export interface OrvantaSyncPage<Item = unknown, Deletion = unknown> {
  items: Item[]
  tombstones: Deletion[]
  nextCursor: string
  hasMore: boolean
  /** The cursor was older than the service's memory of deletions: it sends everything again. */
  reset?: boolean
}

/**
 * An empty string is a text too, so an empty title passes.
 */
const areTexts = (...values: unknown[]) => values.every((value) => typeof value === 'string')

export const isTimestamp = (value: unknown): value is string =>
  typeof value === 'string' && !Number.isNaN(Date.parse(value))

export function isOrvantaMe(value: unknown): value is OrvantaMe {
  const user = asRecord(asRecord(value).user)
  const church = asRecord(asRecord(value).church)
  // A logo that is null or absent passes as an empty text; one of another type refuses the record.
  return areTexts(user.id, user.name, user.email, church.id, church.name, church.slug, church.logoUrl ?? '')
}

export function isSyncPage(value: unknown): value is OrvantaSyncPage {
  const { items, tombstones, nextCursor, hasMore } = asRecord(value)
  return isList(items) && isList(tombstones) && areTexts(nextCursor) && typeof hasMore === 'boolean'
}

function isTitledVersion(value: unknown): boolean {
  const { id, title, updatedAt } = asRecord(value)
  return isValidId(id) && areTexts(title) && isTimestamp(updatedAt)
}

export const validSong = (value: unknown): value is OrvantaSong => isTitledVersion(value)

function validPlanItem(value: unknown): boolean {
  const { id, kind, order } = asRecord(value)
  return isValidId(id) && isOneOf(PLAN_KINDS, kind) && isFiniteNumber(order)
}

/** One bad item refuses the plan: a service with a silent gap is worse than none. */
export function validPlan(value: unknown): value is OrvantaPlan {
  const { serviceDate, items } = asRecord(value)
  return isTitledVersion(value) && isTimestamp(serviceDate) && isList(items) && items.every(validPlanItem)
}

/**
 * The time has to be readable: `shouldApplyTombstone` treats an unreadable one as earlier than any
 * date, and the deletion would lose to every dated version.
 */
export function validTombstone(value: unknown): value is Tombstone {
  const { id, deletedAt } = asRecord(value)
  return isValidId(id) && isTimestamp(deletedAt)
}

/**
 * Goes by `order` alone, which may have gaps. Items with equal numbers stay as they were received,
 * and the plan's own list is left unchanged.
 */
export const inPlanOrder = (items: readonly OrvantaPlanItem[]): OrvantaPlanItem[] =>
  items.toSorted((a, b) => a.order - b.order)
