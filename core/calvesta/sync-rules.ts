// Which of the service's versions and deletions are written.
import { asRecord, matches } from '../parse.ts'
import { isTimestamp, type OrvantaSyncPage, type Tombstone, type Version } from './records.ts'

const instant = (timestamp: string | null): number =>
  isTimestamp(timestamp) ? Date.parse(timestamp) : Number.NEGATIVE_INFINITY

const isLater = (a: string | null, b: string | null): boolean => instant(a) > instant(b)

export const shouldApplyRow = (stored: string | null, incoming: string): boolean =>
  stored === null || isLater(incoming, stored)

/** At equal times the deletion wins. */
export const shouldApplyTombstone = (stored: string | null, deletedAt: string): boolean =>
  stored !== null && !isLater(stored, deletedAt)

/** Leaves each id its newest version or its newest deletion. */
export function dedupePage<Item extends Version>(
  page: OrvantaSyncPage<Item, Tombstone>,
): OrvantaSyncPage<Item, Tombstone> {
  const versions = new Map<string, Item>()
  for (const item of page.items) {
    if (!isLater(versions.get(item.id)?.updatedAt ?? null, item.updatedAt)) versions.set(item.id, item)
  }
  const deletions = new Map<string, Tombstone>()
  for (const tombstone of page.tombstones) {
    const { id, deletedAt } = tombstone
    if (isLater(versions.get(id)?.updatedAt ?? null, deletedAt)) continue
    versions.delete(id)
    if (!isLater(deletions.get(id)?.deletedAt ?? null, deletedAt)) deletions.set(id, tombstone)
  }
  return { ...page, items: [...versions.values()], tombstones: [...deletions.values()] }
}

/** A cursor is the service's place in its (time, id) order. The empty one asks for everything. */
export function sanitizeCursor(value: unknown): string {
  if (!matches(/^[\w-]{1,256}$/, value)) return ''
  try {
    const binary = atob(value.replaceAll('-', '+').replaceAll('_', '/'))
    const json = new TextDecoder().decode(Uint8Array.from(binary, (char) => char.charCodeAt(0)))
    const { t, id } = asRecord(JSON.parse(json))
    return isTimestamp(t) && typeof id === 'string' ? value : ''
  } catch {
    return ''
  }
}
