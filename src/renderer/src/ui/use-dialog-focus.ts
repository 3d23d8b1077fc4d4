import { type RefObject, useEffect, useMemo } from 'react'
import { useLatest } from '../utils/hooks/use-latest.ts'
import { useListener } from '../utils/hooks/use-listener.ts'
import { isTopLayer, type ModalLayer } from '../utils/input/modal-stack.ts'
import { findOpener, focusRestsIn, returnFocus } from './opener.ts'
import { AUTOFOCUS, tabLeaves, tabStops } from './tab-stops.ts'

function firstToFocus(panel: HTMLElement): HTMLElement {
  const areas = [panel.querySelector('[data-modal-body]'), panel.querySelector('[data-modal-footer]'), panel]
  return panel.querySelector<HTMLElement>(AUTOFOCUS) ?? areas.flatMap(tabStops)[0] ?? panel
}

/** Moves the focus into a dialog, keeps Tab inside it (the window behind stays live) and gives the focus back. */
export function useDialogFocus(
  open: boolean,
  panelRef: RefObject<HTMLElement | null>,
  layer: ModalLayer,
): void {
  const openerAtRender = useMemo(() => (open ? findOpener() : null), [open])
  const isOnTop = useLatest(() => isTopLayer(layer))

  useEffect(() => {
    const panel = panelRef.current
    if (!open || !panel) return
    // By now an overlay that closed in the same update has given its focus back; but a child may have taken it.
    const opener = focusRestsIn(panel) ? openerAtRender : findOpener()
    const frame = requestAnimationFrame(() => {
      if (isOnTop() && !panel.contains(document.activeElement)) firstToFocus(panel).focus()
    })
    return () => {
      cancelAnimationFrame(frame)
      returnFocus(opener)
      // Without an opener a field would vanish unleft, and one that saves on leaving would lose its text.
      panel.querySelector<HTMLElement>(':focus')?.blur()
    }
  }, [open, panelRef, openerAtRender, isOnTop])

  function trapTab(event: KeyboardEvent) {
    const panel = panelRef.current
    if (event.key !== 'Tab' || !panel || !isOnTop() || !tabLeaves(panel, event.shiftKey)) return
    event.preventDefault()
    tabStops(panel)
      .at(event.shiftKey ? -1 : 0)
      ?.focus()
  }
  useListener(document, 'keydown', trapTab, { active: open })
}
