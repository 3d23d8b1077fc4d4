import type { DragEvent } from 'react'
import { PLAYLIST_LIMITS } from '#core/limits.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { addAndCue, presentNow, setPreviewItem } from '../../store/running-order.ts'
import { getState, type StoreState, storeT } from '../../store/state.ts'
import { notify } from '../../store/toasts.ts'
import { setDragPayload } from '../../utils/input/dnd.ts'
import { passageDragPayload } from '../../utils/library/drag.ts'
import { isScriptureType } from '../../utils/library/items.ts'
import { findPassageItem, type Passage, passageToServiceItem } from '../../utils/library/passages.ts'
import type { BiblesInUse } from './look-up.ts'

/** The reference of the passage that the slide grid previews. */
export const previewedReference = ({ previewItem }: StoreState): string | null =>
  previewItem && isScriptureType(previewItem.type) ? previewItem.title : null

export const previewPassage = (passage: Passage): void => setPreviewItem(passageToServiceItem(passage))

/** Null for more verses than an item has room for, as in all of the Psalms. */
function passageItem(passage: Passage): ServiceItem | null {
  const max = PLAYLIST_LIMITS.slidesPerItem
  if (passage.verses.length <= max) {
    return findPassageItem(getState().serviceItems, passage) ?? passageToServiceItem(passage)
  }
  notify(storeT()('bible.passageTooLong', { max }), 'error')
  return null
}

/** `position` is a verse's place in the passage. A long verse fills several pages; the first keeps its id. */
export function addAndCueAt(passage: Passage, position = 0): void {
  const item = passageItem(passage)
  if (item) void addAndCue(item, (pages) => pages.findIndex(({ id }) => id === item.slides[position]?.id))
}

export function goLiveAt(passage: Passage, position = 0): void {
  const item = passageItem(passage)
  if (item) void presentNow(item, item.slides[position]?.id)
}

export function dragReference(event: DragEvent, { primary, second }: BiblesInUse, reference: string | null) {
  const payload = reference && passageDragPayload(primary.id, reference, second?.id)
  if (payload) setDragPayload(event, payload)
}
