import type { PresentResult } from '#core/show/result.ts'
import { setOutputsPanelOpen } from './panels.ts'
import { setState, storeT } from './state.ts'
import { notify } from './toasts.ts'

/** As it was shown: the language may have changed since. */
let shownMessage: string | null = null

export function dismissNoDisplay(): void {
  const stale = shownMessage
  shownMessage = null
  if (stale !== null)
    setState(({ toasts }) => ({ toasts: toasts.filter(({ message }) => message !== stale) }))
}

/** However often going live is refused, one toast says so. */
export function warnResult(result: PresentResult): PresentResult {
  if (result.ok || result.error !== 'no-second-display') return result
  const t = storeT()
  dismissNoDisplay()
  shownMessage = t('live.noDisplay')
  notify(shownMessage, 'error', {
    action: { label: t('controls.setupScreen'), onClick: () => setOutputsPanelOpen(true) },
  })
  return result
}
