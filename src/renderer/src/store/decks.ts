import { deckSlides, type SlideDeck } from '#core/decks/deck.ts'
import { compact } from '#core/parse.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { mergeById } from '../utils/data/by-id.ts'
import { loadMedia } from './media.ts'
import { syncPlaylist } from './publish.ts'
import { commitRunningOrder, mapServiceItems } from './running-order.ts'
import { setStandby } from './settings.ts'
import { getState, setState } from './state.ts'
import { reportFailure } from './toasts.ts'

const isMadeFrom = (item: ServiceItem | null, deckId: string): item is ServiceItem =>
  item?.type === 'deck' && item.deckId === deckId

export async function loadDecks(): Promise<void> {
  try {
    setState({ decks: await window.api.decksGet() })
  } catch (error) {
    reportFailure('Failed to load presentations:', error, 'decks.loadFailed')
  }
}

/** Seconds that differ from the deck's were set on the item, and outlast an edit of the deck. */
function followDeck(item: ServiceItem, before: SlideDeck | undefined, deck: SlideDeck): ServiceItem {
  const deckSeconds = new Map(before?.slides.map(({ id, duration }) => [id, duration]))
  const ownSeconds = new Map(
    item.slides
      .filter(({ id, duration }) => duration !== deckSeconds.get(id))
      .map(({ id, duration }) => [id, duration]),
  )
  const slides = deckSlides(deck).map((slide) =>
    ownSeconds.has(slide.id) ? compact({ ...slide, duration: ownSeconds.get(slide.id) }) : slide,
  )
  return { ...item, title: deck.name, slides }
}

/** Answers the deck as stored, or null: then nothing has changed and the caller keeps its edits. */
export async function saveDeck(edited: SlideDeck): Promise<SlideDeck | null> {
  let deck: SlideDeck
  try {
    deck = await window.api.deckSave(edited)
  } catch (error) {
    reportFailure('Failed to save presentation:', error, 'decks.saveFailed')
    return null
  }
  const { decks, previewItem } = getState()
  const before = decks.find(({ id }) => id === deck.id)
  const follow = (item: ServiceItem) => (isMadeFrom(item, deck.id) ? followDeck(item, before, deck) : item)
  setState({ decks: mergeById(decks, [deck]), previewItem: previewItem && follow(previewItem) })
  mapServiceItems(follow)
  // It may be the standby screen.
  void syncPlaylist()
  return deck
}

/** Saves, publishes and only then deletes: the main process keeps every page image that is still referred to. */
export async function deleteDeck(id: string): Promise<boolean> {
  const { serviceItems, previewItem, standby } = getState()
  if (isMadeFrom(previewItem, id)) setState({ previewItem: null })
  const kept = serviceItems.filter((item) => !isMadeFrom(item, id))
  if (kept.length < serviceItems.length && !(await commitRunningOrder(kept))) return false
  const wasStandby = standby?.kind === 'deck' && standby.deckId === id
  if (wasStandby) setStandby(null)
  await syncPlaylist()
  try {
    await window.api.deckDelete(id)
  } catch (error) {
    if (wasStandby) setStandby(standby)
    reportFailure('Failed to delete presentation:', error, 'decks.deleteFailed')
    return false
  }
  setState(({ decks }) => ({ decks: decks.filter((deck) => deck.id !== id) }))
  void loadMedia()
  return true
}
