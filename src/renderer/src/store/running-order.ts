import { clamp } from '#core/numbers.ts'
import type { SlideRef } from '#core/running-order/playlist.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { firstRef } from '#core/show/refs.ts'
import type { PresentResult } from '#core/show/result.ts'
import type { Slide } from '#core/slide.ts'
import { afterPaint } from '../utils/after-paint.ts'
import { whenLoaded } from './first-load.ts'
import { inShowOrder, refusal, sendCue, sendCueAndTake } from './intents.ts'
import { persist } from './persist.ts'
import { rebuildPlaylist, shownPlaylist, syncPlaylist } from './publish.ts'
import { cueSlide } from './show.ts'
import { getState, setState } from './state.ts'
import { maySave } from './stored-lists.ts'

/** Fewer are sent in well under a frame. */
const LONG_ORDER_SLIDES = 300

let editAwaitsPaint = false

function showRunningOrder(serviceItems: ServiceItem[]): void {
  const { selectedItemId } = getState()
  setState({
    serviceItems,
    selectedItemId: serviceItems.some(({ id }) => id === selectedItemId) ? selectedItemId : null,
  })
}

/** Shows, saves and publishes at once. True when the order is stored. */
export async function commitRunningOrder(serviceItems: ServiceItem[]): Promise<boolean> {
  if (!maySave('data')) return false
  showRunningOrder(serviceItems)
  editAwaitsPaint = false
  const saved = persist(window.api.saveService(serviceItems))
  void syncPlaylist()
  return saved
}

/**
 * For rows that are moved, added or removed by hand. Sending a long running order keeps the page busy, so the rows are
 * painted first; commands to the show wait their turn behind the new order.
 */
export function rearrangeServiceItems(serviceItems: ServiceItem[]): void {
  const slides = serviceItems.reduce((count, item) => count + item.slides.length, 0)
  if (slides < LONG_ORDER_SLIDES) return reorderServiceItems(serviceItems)
  if (!maySave('data')) return
  showRunningOrder(serviceItems)
  rebuildPlaylist()
  editAwaitsPaint = true
  void inShowOrder(async () => {
    await afterPaint()
    flushRunningOrder()
  })
}

/** Also for the page's end: a window that is closing paints no more. */
export function flushRunningOrder(): void {
  if (editAwaitsPaint) void commitRunningOrder(getState().serviceItems)
}

/** Commits only when `change` answers another item for at least one. */
export function mapServiceItems(change: (item: ServiceItem) => ServiceItem): void {
  const { serviceItems } = getState()
  const changed = serviceItems.map(change)
  if (changed.some((item, index) => item !== serviceItems[index])) void commitRunningOrder(changed)
}

export const reorderServiceItems = (items: ServiceItem[]): void => void commitRunningOrder(items)
export const addServiceItem = (item: ServiceItem): void =>
  reorderServiceItems([...getState().serviceItems, item])
export const removeServiceItem = (id: string): void =>
  reorderServiceItems(getState().serviceItems.filter((item) => item.id !== id))
export const updateServiceItem = (updated: ServiceItem): void =>
  mapServiceItems((item) => (item.id === updated.id ? updated : item))

export const setPreviewItem = (previewItem: ServiceItem | null): void => setState({ previewItem })

export function selectItem(id: string | null): void {
  setState({ selectedItemId: id, previewItem: null })
  const first = firstRef(shownPlaylist().find((entry) => entry.id === id))
  if (first) void cueSlide(first.itemId, first.slideIndex)
}

/** Finds a page among those that the item was published with. */
export type PagePicker = (pages: readonly Slide[]) => number

/** An item that is in the running order already keeps its stored form. Null when it has no page to show. */
async function publishItem(item: ServiceItem, pick: PagePicker): Promise<SlideRef | null> {
  await whenLoaded()
  if (!maySave('data')) return null
  if (!getState().serviceItems.some(({ id }) => id === item.id)) addServiceItem(item)
  setState({ selectedItemId: item.id, previewItem: null })
  await syncPlaylist()
  const pages = getState().playlist.find(({ id }) => id === item.id)?.slides
  if (!pages?.length) return null
  return { itemId: item.id, slideIndex: clamp(pick(pages), 0, pages.length - 1) }
}

export const addAndCue = (item: ServiceItem, page: number | PagePicker = 0): Promise<PresentResult> =>
  inShowOrder(async () => {
    const ref = await publishItem(item, typeof page === 'number' ? () => page : page)
    return ref ? sendCue(ref, getState().playlist) : refusal('unknown-slide')
  })

/** Adds, cues and takes, going live if need be. An unknown `slideId` gives the first page. */
export const presentNow = (item: ServiceItem, slideId?: string): Promise<PresentResult> =>
  inShowOrder(async () => {
    const ref = await publishItem(item, (pages) => pages.findIndex(({ id }) => id === slideId))
    return ref ? sendCueAndTake(ref, getState().playlist) : refusal('unknown-slide')
  })

/** True once it is stored. A running order that could not be read at the start is left alone. */
export const replaceService = (items: ServiceItem[]): Promise<boolean> =>
  inShowOrder(async () => {
    await whenLoaded()
    if (!maySave('data')) return false
    const stored = commitRunningOrder(items)
    setState({ selectedItemId: items[0]?.id ?? null, previewItem: null })
    await syncPlaylist()
    const { playlist } = getState()
    const first = firstRef(playlist[0])
    if (first) await sendCue(first, playlist)
    return stored
  })
