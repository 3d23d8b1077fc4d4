// Each reads the store at the moment of the press, not of the render.
import type { SlideDeck } from '#core/decks/deck.ts'
import { DECK_LIMITS } from '#core/limits.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { deleteDeck, saveDeck } from '../../store/decks.ts'
import { getState, storeT } from '../../store/state.ts'
import { notify } from '../../store/toasts.ts'
import type { ConfirmFn } from '../../ui/index.ts'
import { newId } from '../../utils/ids.ts'
import { deckToServiceItem, findDeckItem } from '../../utils/library/items.ts'
import { confirmDelete } from '../library/row-entries.ts'

export const shownName = (deck: SlideDeck): string => deck.name || storeT()('decks.untitled')

/** A deck that is in the running order is not added a second time. */
export const itemFor = (deck: SlideDeck): ServiceItem =>
  findDeckItem(getState().serviceItems, deck.id) ?? deckToServiceItem(deck)

export async function duplicateDeck(deck: SlideDeck): Promise<void> {
  const t = storeT()
  const name = t('decks.copyName', { name: shownName(deck) }).slice(0, DECK_LIMITS.name)
  if (await saveDeck({ ...deck, id: newId('deck'), name, source: 'custom' }))
    notify(t('decks.duplicated'), 'success')
}

function refusedOnAir(deck: SlideDeck): boolean {
  const { isLive, presentation, serviceItems } = getState()
  const onProgram = serviceItems.filter(({ id }) => id === presentation.program?.itemId)
  const onAir = isLive && !!findDeckItem(onProgram, deck.id)
  if (onAir) notify(storeT()('common.deleteOnAir'), 'error')
  return onAir
}

export async function askAndDeleteDeck(confirm: ConfirmFn, deck: SlideDeck): Promise<void> {
  if (refusedOnAir(deck)) return
  const t = storeT()
  const inService = findDeckItem(getState().serviceItems, deck.id)
  const body = t(inService ? 'decks.deleteBodyInService' : 'decks.deleteBody')
  // A phone or a macro may have put it on air while the question was open.
  if (!(await confirmDelete(t, confirm, shownName(deck), body)) || refusedOnAir(deck)) return
  if (await deleteDeck(deck.id)) notify(t('decks.deleted'), 'success')
}
