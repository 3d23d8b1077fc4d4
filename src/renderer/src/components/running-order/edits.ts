// Every edit reads the running order when it runs, and again after each wait: a phone may have added to it.
import { isMediaHash } from '#core/ids.ts'
import { compact } from '#core/parse.ts'
import { normalizeItemSection, type ServiceItem } from '#core/running-order/service-item.ts'
import { loadMedia } from '../../store/media.ts'
import { mapServiceItems, rearrangeServiceItems } from '../../store/running-order.ts'
import { getState, storeT } from '../../store/state.ts'
import { notify, reportFailure } from '../../store/toasts.ts'
import { mediaItemTitle, mediaToServiceItem } from '../../utils/library/items.ts'
import { announce, revealRow } from './list-notes.ts'

/** A gap is the place before the row of that index. Null when it is just above or below the element itself. */
export function moveToInsertPoint<T>(list: readonly T[], from: number, gap: number) {
  const element = list[from]
  // An unknown id arrives as index -1, finds no element and ends here as well.
  if (element === undefined || gap < 0 || gap > list.length || gap === from || gap === from + 1) return null
  // Taking the element out shifts later gaps down by one. In [a, b, c], moving index 0 to gap 3
  // gives index 2 and [b, c, a]; moving index 2 to gap 0 needs no correction.
  const index = gap > from ? gap - 1 : gap
  return { list: list.toSpliced(from, 1).toSpliced(index, 0, element), index }
}

const indexOf = (id: string): number => getState().serviceItems.findIndex((item) => item.id === id)

export function moveTo(id: string, gap: number, focus = false): void {
  const moved = moveToInsertPoint(getState().serviceItems, indexOf(id), gap)
  if (!moved) return
  // The note is set before the list changes, so it is already waiting when the new order is drawn.
  revealRow(id, focus)
  rearrangeServiceItems(moved.list)
  announce(storeT()('service.moved', { position: moved.index + 1, total: moved.list.length }))
}

/**
 * Gaps count from above each row, so one step down is two gaps on: row 1 goes to gap 3 and lands
 * at index 2, while a step up goes to gap 0. At either end the gap falls outside the list and
 * nothing moves.
 */
export const move = (id: string, step: -1 | 1): void => moveTo(id, indexOf(id) + (step < 0 ? -1 : 2), true)

/**
 * Without an index the item is appended, since toSpliced clamps Infinity to the length of the
 * list.
 */
export function insert(item: ServiceItem, index = Infinity): void {
  revealRow(item.id)
  rearrangeServiceItems(getState().serviceItems.toSpliced(index, 0, item))
  announce(storeT()('service.added', { title: item.title }))
}

export async function addMedia(kind: 'image' | 'video'): Promise<void> {
  try {
    const files = (await window.api.pickMediaFiles(kind)).filter(({ hash }) => isMediaHash(hash))
    if (files.length === 0) return
    insert(mediaToServiceItem(files, mediaItemTitle(storeT(), files)))
    // The library is read again in the background; the new row does not wait for it.
    void loadMedia()
  } catch (error) {
    reportFailure('Failed to add media to the running order:', error, 'service.pickFailed')
  }
}

export function setSection(id: string, text: string): void {
  const section = normalizeItemSection(text)
  // An item whose section is unchanged is returned as the same object, not as a copy.
  mapServiceItems((item) =>
    item.id === id && item.section !== section ? compact({ ...item, section }) : item,
  )
}

/** Without a theme the item follows the active one. */
export function setTheme(id: string, themeId: string | undefined): void {
  // The row may have been removed while the choice was open; no success toast must appear then.
  if (indexOf(id) < 0) return
  mapServiceItems((item) => (item.id === id ? compact({ ...item, themeId }) : item))
  const { presentationThemes, activeThemeId } = getState()
  // Clearing the theme names the active one in the toast, as that is what the item now shows.
  const name = presentationThemes.find((theme) => theme.id === (themeId ?? activeThemeId))?.name
  if (name) notify(storeT()('service.themeChanged', { name }), 'success')
}
