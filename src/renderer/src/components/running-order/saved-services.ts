// The requests that change the copies answer the fresh list, or null when declined or after reporting a failure.
import type { SavedService } from '#core/running-order/service-item.ts'
import type { MessageKey } from '../../i18n.tsx'
import { replaceService } from '../../store/running-order.ts'
import { getState, storeT } from '../../store/state.ts'
import { maySave } from '../../store/stored-lists.ts'
import { notify, reportFailure } from '../../store/toasts.ts'
import type { ConfirmFn } from '../../ui/index.ts'

type Copy = Pick<SavedService, 'id' | 'name' | 'serviceDate'>

/**
 * Reports a failure under the given message and answers null, so callers can tell it from a result
 * without catching anything.
 */
async function attempt<T>(failed: MessageKey, request: () => Promise<T>): Promise<T | null> {
  try {
    // The await matters: a promise returned bare would reject outside this try, and the failure
    // would go unreported.
    return await request()
  } catch (error) {
    reportFailure('A request for the saved services failed:', error, failed)
    return null
  }
}

export const listCopies = (): Promise<SavedService[] | null> =>
  attempt('services.loadFailed', () => window.api.servicesList())

export const saveCopy = ({ id, name, serviceDate }: Copy): Promise<SavedService[] | null> =>
  attempt('services.saveFailed', async () => {
    // Stops before any request when the stored data may not be written, and answers null like a
    // declined question.
    if (!maySave('data')) return null
    // The copy is made of what is stored, and after a failed save that is older than what the operator sees.
    await window.api.saveService(getState().serviceItems)
    // Must follow the save above. If that save rejects, the copy is not made and the failure is
    // reported by attempt.
    const copies = await window.api.serviceSave({ id, name, serviceDate })
    notify(storeT()('services.saved', { name }), 'success')
    return copies
  })

export async function overwriteCopy(copy: Copy, confirm: ConfirmFn): Promise<SavedService[] | null> {
  const t = storeT()
  const confirmed = await confirm({
    title: t('services.overwriteTitle', { name: copy.name }),
    description: t('services.overwriteBody'),
    confirmLabel: t('services.overwrite'),
  })
  // Overwriting is an ordinary save under the existing id; only the question is added here.
  return confirmed ? saveCopy(copy) : null
}

export async function deleteCopy({ id, name }: Copy, confirm: ConfirmFn): Promise<SavedService[] | null> {
  const t = storeT()
  const confirmed = await confirm({
    title: t('confirm.deleteTitle', { name }),
    description: t('services.deleteBody'),
    confirmLabel: t('common.delete'),
  })
  // Null stands for both a declined question and a failed request. The failure has been reported
  // by then, so only success is left to announce.
  const copies = confirmed ? await attempt('services.deleteFailed', () => window.api.serviceDelete(id)) : null
  if (copies) notify(t('services.deleted', { name }), 'success')
  return copies
}

/** True when the copy has become the running order. */
export async function openCopy({ id, name }: Copy, confirm: ConfirmFn): Promise<boolean> {
  const t = storeT()
  const question = {
    title: t('services.openTitle', { name }),
    description: t('services.openBody'),
    confirmLabel: t('services.open'),
  }
  // An empty running order has nothing to lose, so the copy opens without a question.
  if (getState().serviceItems.length > 0 && !(await confirm(question))) return false
  // The fetch and the replacement share one attempt, so a failure in either gives the same message
  // and leads to false.
  const opened = await attempt('services.openFailed', async () =>
    replaceService(await window.api.serviceOpen(id)),
  )
  if (opened) notify(t('services.opened', { name }), 'success')
  // Turns the null of a failed attempt into false.
  return opened === true
}
