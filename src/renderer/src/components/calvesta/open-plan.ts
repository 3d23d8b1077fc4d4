// The two ways by which a plan becomes the running order: the panel's list and a deep link.
import type { CalvestaDeepLinkEvent, CalvestaOpenResult } from '#core/calvesta/status.ts'
import { closeCalvestaPanel, openCalvestaPanel } from '../../store/panels.ts'
import { replaceService } from '../../store/running-order.ts'
import { getState, storeT } from '../../store/state.ts'
import { notify } from '../../store/toasts.ts'
import type { ConfirmFn, ConfirmOptions } from '../../ui/index.ts'

/**
 * The answer that carries a plan; what Exclude leaves of the type below are the refusals.
 */
type Opened = Extract<CalvestaOpenResult, { ok: true }>

function refusalText(result: Exclude<CalvestaOpenResult, Opened>): string {
  const t = storeT()
  if (result.error === 'other-church') return t('calvesta.errorOtherChurch', { church: result.church })
  // Errors other than the two named read as a missing plan, so a new kind of refusal needs its own
  // branch here.
  return t(result.error === 'not-connected' ? 'calvesta.deepLinkConnect' : 'calvesta.errorPlanMissing')
}

/** Asks first, unless there is nothing to lose. */
async function replaceWith({ title, items }: Opened, confirm: ConfirmFn, question: ConfirmOptions) {
  // The service is checked after the plan has arrived, so items added during the request still
  // bring up the question.
  const agreed =
    getState().serviceItems.length === 0 ||
    (await confirm({ title: storeT()('calvesta.openConfirm', { title }), ...question }))
  // False when the user declines, and otherwise whatever replaceService answers. Both callers
  // report success only on a truthy result.
  return agreed && replaceService(items)
}

/** Answers why the plan was refused, or null. */
export async function openPlanFromPanel(planId: string, confirm: ConfirmFn): Promise<string | null> {
  const result = await window.api.calvestaOpenPlan(planId)
  if (!result.ok) return refusalText(result)
  const t = storeT()
  const question = { description: t('calvesta.openBody'), confirmLabel: t('calvesta.open') }
  if (await replaceWith(result, confirm, { ...question, tone: 'default' })) closeCalvestaPanel()
  // Declining the question is no refusal: it gives null as well, but leaves the panel open.
  return null
}

async function followDeepLink({ result }: CalvestaDeepLinkEvent, confirm: ConfirmFn): Promise<void> {
  // Without a plan to open, the link leads to the panel, which is handed the reason if the result
  // holds one.
  if (!result?.ok) return openCalvestaPanel(result && refusalText(result))
  const t = storeT()
  const question = { description: t('shell.replaceServiceHint'), confirmLabel: t('shell.replaceService') }
  // The toast depends on the replacement, so a declined question ends without a message.
  if (await replaceWith(result, confirm, question))
    notify(t('calvesta.deepLinkOpened', { title: result.title }), 'success')
}

export function receiveDeepLinks(confirm: ConfirmFn): void {
  window.api.onCalvestaDeepLink((event) => {
    followDeepLink(event, confirm).catch((error: unknown) => console.error('Failed to follow a link:', error))
  })
}
