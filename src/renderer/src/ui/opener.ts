import { type RefObject, useEffect } from 'react'
import { isKeyboardFocused, restoreFocus } from '../utils/input/focus-modality.ts'

/** Where an overlay gives the focus back to, and whether that element had it from the keyboard. */
export interface Opener {
  element: Element | null
  keyboard: boolean
}

export const asOpener = (element: Element | null): Opener => ({
  element,
  keyboard: isKeyboardFocused(element),
})

export function returnFocus(opener: Opener | null): void {
  if (opener?.element?.isConnected) restoreFocus(opener.element, opener.keyboard)
}

/** Whether a closing panel still holds the focus, or has dropped it, rather than the operator having moved it on. */
export function focusRestsIn(panel: Element | null): boolean {
  return document.activeElement === document.body || !!panel?.contains(document.activeElement)
}

const panelOpeners = new WeakMap<Element, Opener>()

/** For a panel that vanishes on a choice: a dialog opened by that choice gives the focus back to the panel's opener. */
export function usePassOnOpener(panelRef: RefObject<Element | null>, opener: Opener | null): void {
  useEffect(() => {
    if (panelRef.current && opener) panelOpeners.set(panelRef.current, opener)
  })
}

export function findOpener(): Opener {
  const panel = document.activeElement?.closest('[data-overlay-root]')
  return (panel && panelOpeners.get(panel)) ?? asOpener(document.activeElement)
}
