import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { PresentResult } from '#core/show/result.ts'
import { addAndCue, presentNow } from '../../store/running-order.ts'
import { getState } from '../../store/state.ts'
import { isLastInputByKeyboard, restoreFocus } from '../../utils/input/focus-modality.ts'
import { serviceItemForPreview } from '../../utils/library/items.ts'
import { cardOf } from './follow-show.tsx'
import { localPages, rowPages } from './item-pages.ts'
import { findPageInRow } from './page-in-row.ts'

/** What can be done with one page, whether its item is in the running order yet or not. */
export interface PageActions {
  cue: () => Promise<unknown>
  goLive: () => Promise<unknown>
}

/** The preview's cards and buttons go as its item joins the running order. On the page the next Enter would be Take. */
function focusLostCard(itemId: string, index: number): void {
  const card = document.querySelector(cardOf(itemId, index))
  if (document.activeElement?.contains(card)) restoreFocus(card, true)
}

/** Settles the row once, so that the two halves of a double click add one item. */
export function previewPageActions(preview: ServiceItem, slideIndex: number): PageActions {
  const state = getState()
  const row = serviceItemForPreview(state.serviceItems, preview)
  const previewPages = localPages(state, preview)
  const pages = state.serviceItems.includes(row) ? rowPages(state, row) : previewPages
  const page = previewPages[slideIndex]
  const index = page ? findPageInRow(preview, page, row, pages) : -1
  const found = pages[index]
  const keepingFocus = (present: () => Promise<PresentResult>) => async () => {
    const byKeyboard = isLastInputByKeyboard()
    await present()
    if (byKeyboard) requestAnimationFrame(() => focusLostCard(row.id, Math.max(0, index)))
  }
  const cue = keepingFocus(() => addAndCue(row, Math.max(0, index)))
  return { cue, goLive: found ? keepingFocus(() => presentNow(row, found.id)) : cue }
}

export async function cueFromLibrary(preview: ServiceItem, slideIndex: number): Promise<void> {
  const { cue, goLive } = previewPageActions(preview, slideIndex)
  await (getState().clickToLive ? goLive() : cue())
}

export async function liveFromLibrary(preview: ServiceItem, slideIndex: number): Promise<void> {
  await previewPageActions(preview, slideIndex).goLive()
}
