/*
 * Turns whatever is dropped on the running order into a change of that list. A row of the list
 * itself is only moved; other payloads are first resolved to an item, then checked against the
 * rows already there. A duplicate song or passage reveals the existing row instead of adding a
 * second one. Failures end in a toast, so callers need not catch them.
 */
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { loadMedia } from '../../store/media.ts'
import { getState, storeT } from '../../store/state.ts'
import { notify, reportFailure } from '../../store/toasts.ts'
import type { DragPayload } from '../../utils/input/dnd.ts'
import { serviceItemFromPayload } from '../../utils/library/drag.ts'
import { findScriptureItem, findSongItem, isScriptureType } from '../../utils/library/items.ts'
import { insert, moveTo } from './edits.ts'
import { revealRow } from './list-notes.ts'

async function resolvePayload(payload: DragPayload): Promise<ServiceItem | null> {
  // State is read inside the function, so the second attempt sees the media that was loaded in
  // between.
  const resolve = () => serviceItemFromPayload(payload, { ...getState(), t: storeT() })
  const item = await resolve()
  if (item || payload.source !== 'media') return item
  // The files may have joined the library since it was last read.
  await loadMedia()
  return resolve()
}

/** Presentations and files may be in the running order twice; songs and passages only once. */
function rowHolding(item: ServiceItem): ServiceItem | undefined {
  const items = getState().serviceItems
  if (item.songId) return findSongItem(items, item.songId)
  return isScriptureType(item.type) ? findScriptureItem(items, item) : undefined
}

export async function dropPayload(payload: DragPayload, gap: number): Promise<void> {
  if (payload.source === 'service') return moveTo(payload.id, gap)
  const t = storeT()
  try {
    const item = await resolvePayload(payload)
    if (!item) {
      // For other sources this is false, and the typeof check below then picks the general
      // message.
      const ref = payload.source === 'bible' && payload.extra?.ref
      return notify(
        typeof ref === 'string' ? t('service.verseNotFound', { ref }) : t('service.dropFailed'),
        'error',
      )
    }
    // The check follows the wait and runs straight on into the insert, so a song added meanwhile
    // is still noticed.
    const existing = rowHolding(item)
    if (!existing) return insert(item, gap)
    revealRow(existing.id)
    notify(t('service.alreadyAdded', { title: existing.title }))
  } catch (error) {
    reportFailure('Drop on the running order failed:', error, 'service.dropFailed')
  }
}
