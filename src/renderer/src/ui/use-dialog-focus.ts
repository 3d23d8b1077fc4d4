import { type RefObject, useEffect, useMemo, useRef } from 'react'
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

  // A range outlives its element. When the focused control is removed or disabled, Tab goes on from its place.
  const lastPlace = useRef<Range>(null)
  function markPlace({ target }: FocusEvent) {
    if (!(target instanceof Node) || !panelRef.current?.contains(target)) return
    lastPlace.current ??= new Range()
    lastPlace.current.selectNode(target)
  }
  useListener(document, 'focusin', markPlace, { active: open })

  function trapTab(event: KeyboardEvent) {
    const panel = panelRef.current
    if (event.key !== 'Tab' || !panel || !isOnTop() || !tabLeaves(panel, event.shiftKey)) return
    event.preventDefault()
    const stops = event.shiftKey ? tabStops(panel).toReversed() : tabStops(panel)
    const place = document.activeElement === document.body ? lastPlace.current : null
    const next = stops.find((stop) => place?.comparePoint(stop, 0) === (event.shiftKey ? -1 : 1)) ?? stops[0]
    next?.focus()
  }
  useListener(document, 'keydown', trapTab, { active: open })
}
