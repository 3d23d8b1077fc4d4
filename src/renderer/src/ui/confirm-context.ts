import { createContext, use } from 'react'

export interface ConfirmOptions {
  title?: string | undefined
  description?: string | undefined
  confirmLabel?: string | undefined
  cancelLabel?: string | undefined
  /** danger unless given. */
  tone?: 'danger' | 'default' | undefined
}

export type ConfirmFn = (options?: ConfirmOptions) => Promise<boolean>

/** Without a provider the answer is no, so that nothing destructive happens unasked. */
export const ConfirmContext = createContext<ConfirmFn>(() => Promise.resolve(false))

export const useConfirm = (): ConfirmFn => use(ConfirmContext)
