/*
 * Keeps the short messages shown to the operator in the `toasts` list of the store. Successes with
 * undo and failures both go through `notify`, which numbers the toast, fills in its duration and
 * trims the list.
 */
import { compact } from '#core/parse.ts'
import type { MessageKey } from '#i18n/index.ts'
import { setState, storeT, type Toast, type ToastOptions, type ToastTone } from './state.ts'

const MAX_TOASTS = 4
const DURATION_MS = { info: 3500, success: 3500, error: 7000 } satisfies Record<ToastTone, number>

let lastId = 0

export function notify(message: string, tone: ToastTone = 'info', options: ToastOptions = {}): void {
  // A duration left out or undefined falls back to the one of the tone, so an error stays twice as
  // long as an info.
  const { description, action, duration = DURATION_MS[tone] } = options
  const toast: Toast = compact({
    id: ++lastId,
    message,
    tone,
    description: description || undefined,
    action,
    duration,
  })
  // The newest goes last and the oldest drops out: a fifth toast pushes out the first.
  setState(({ toasts }) => ({ toasts: [...toasts, toast].slice(-MAX_TOASTS) }))
}

/** Says that something is done, and offers to take it back. */
export function offerUndo(message: string, undo: () => void): void {
  notify(message, 'success', { action: { label: storeT()('common.undo'), onClick: undo } })
}

export function dismissToast(id: number): void {
  setState(({ toasts }) => ({ toasts: toasts.filter((toast) => toast.id !== id) }))
}

/** The console gets the cause, the operator a sentence in their language. */
export function reportFailure(log: string, error: unknown, message: MessageKey): void {
  console.error(log, error)
  notify(storeT()(message), 'error')
}
