import { createContext, use } from 'react'

export const ModalCloseContext = createContext<() => void>(() => {})

/** Closes the enclosing dialog as Escape does: after asking, if it has unsaved changes. */
export const useModalClose = (): (() => void) => use(ModalCloseContext)
