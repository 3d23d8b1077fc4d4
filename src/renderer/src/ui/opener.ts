import { type RefObject, useEffect } from 'react'
import { restoreFocus } from '../utils/input/focus-modality.ts'
import { type FocusPlace, keepFocusNear, placeOf } from './lost-focus.ts'

/** Where an overlay gives the focus back to. */
export type Opener = FocusPlace

export const asOpener = placeOf

export function returnFocus(opener: Opener | null): void {
  if (opener?.element?.isConnected) restoreFocus(opener.element, opener.keyboard)
  else if (opener?.element) keepFocusNear(opener)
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
