import { storeT } from '../../store/state.ts'
import { notify } from '../../store/toasts.ts'

/** `confirmation` is what the toast says when it has worked. */
export function copyText(text: string, confirmation: string): void {
  const fail = (error?: unknown) => {
    if (error) console.error('Copy failed:', error)
    notify(storeT()('common.copyFailed'), 'error')
  }
  if (!navigator.clipboard) return fail()
  navigator.clipboard.writeText(text).then(() => notify(confirmation, 'success'), fail)
}
