// What Undo puts back is taken after the question: the running order may change while that is open.
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { rearrangeServiceItems } from '../../store/running-order.ts'
import { getState, storeT } from '../../store/state.ts'
import { offerUndo } from '../../store/toasts.ts'
import type { ConfirmFn } from '../../ui/index.ts'
import { restoreById } from '../../utils/data/by-id.ts'
import { insert } from './edits.ts'
import { revealRow } from './list-notes.ts'

function askToRemove(confirm: ConfirmFn, title: string): Promise<boolean> {
  const t = storeT()
  return confirm({
    title,
    description: t('service.removeConfirmBody'),
    confirmLabel: t('service.removeConfirm'),
  })
}

/** The focus stays in the list: on the page behind it the next Enter would be Take. */
function focusNeighbour(items: readonly ServiceItem[], goes: (item: ServiceItem) => boolean): void {
  const stays = (item: ServiceItem) => !goes(item)
  // The next remaining row below the first removed one is preferred, then the last one above.
  // Removing b from a, b, c focuses c; removing c focuses b; clearing everything focuses nothing.
  // Callers make sure that at least one row goes, as findIndex would otherwise give -1.
  const neighbour = items.slice(items.findIndex(goes)).find(stays) ?? items.findLast(stays)
  if (neighbour) revealRow(neighbour.id, true)
}

async function removeOne({ id, title }: ServiceItem, confirm: ConfirmFn): Promise<void> {
  const t = storeT()
  if (!(await askToRemove(confirm, t('service.removeConfirmTitle', { title })))) return
  const items = getState().serviceItems
  const goes = (item: ServiceItem) => item.id === id
  const index = items.findIndex(goes)
  const removed = items[index]
  // The row may have gone while the question was open, and then there is nothing to remove or
  // undo.
  if (!removed) return
  focusNeighbour(items, goes)
  rearrangeServiceItems(items.toSpliced(index, 1))
  offerUndo(t('service.removed', { title }), () => {
    // The id is checked so that a row which is back already is not doubled. An old index beyond
    // the end of a list that has since shrunk appends the row.
    if (!getState().serviceItems.some(goes)) insert(removed, index)
  })
}

function removeWithUndo(goes: (item: ServiceItem) => boolean, message: (count: number) => string): void {
  const before = getState().serviceItems
  const kept = before.filter((item) => !goes(item))
  // No toast is offered when no row matches any more.
  if (kept.length === before.length) return
  focusNeighbour(before, goes)
  rearrangeServiceItems(kept)
  // The old list is not simply put back, as that would drop rows added since. Only the rows that
  // went are merged into the order as it stands when Undo is clicked.
  offerUndo(message(before.length - kept.length), () =>
    rearrangeServiceItems(restoreById(getState().serviceItems, before, goes)),
  )
}

export async function removeRows(ids: readonly string[], confirm: ConfirmFn): Promise<void> {
  const t = storeT()
  const goes = ({ id }: ServiceItem) => ids.includes(id)
  // Filtering the list drops ids that no longer exist, so the choice between the single and the
  // plural question rests on real rows.
  const [first, ...more] = getState().serviceItems.filter(goes)
  if (!first) return
  if (more.length === 0) return removeOne(first, confirm)
  // The question counts the rows present now, while the toast counts those actually removed after
  // the answer.
  if (await askToRemove(confirm, t('service.removeManyConfirmTitle', { count: more.length + 1 })))
    removeWithUndo(goes, (count) => t('service.removedMany', { count }))
}

export async function clearAll(confirm: ConfirmFn): Promise<void> {
  const t = storeT()
  const confirmed = await confirm({
    title: t('service.clearConfirmTitle'),
    description: t('service.clearConfirmBody', { count: getState().serviceItems.length }),
    confirmLabel: t('service.clearConfirm'),
  })
  // Every row matches, so rows added while the question was open are cleared too, and Undo brings
  // them back with the rest.
  if (confirmed)
    removeWithUndo(
      () => true,
      () => t('service.cleared'),
    )
}
