import { type RefObject, useEffect, useRef } from 'react'
import { useLatest } from '../utils/hooks/use-latest.ts'
import { useListener } from '../utils/hooks/use-listener.ts'
import { isLastInputByKeyboard, restoreFocus } from '../utils/input/focus-modality.ts'
import { isTopLayer, type ModalLayer } from '../utils/input/modal-stack.ts'
import { tabStops } from './tab-stops.ts'

/**
 * When a control of an overlay vanishes under the keyboard, the focus moves to its neighbour. Answers where Tab goes on
 * to after a click on such a control, which moves nothing.
 */
export function useLastPlace(
  open: boolean,
  panelRef: RefObject<HTMLElement | null>,
  layer: ModalLayer,
): (backwards: boolean) => HTMLElement | undefined {
  // A range outlives its element.
  const lastPlace = useRef<Range>(null)
  function markPlace({ target }: FocusEvent) {
    if (!(target instanceof Node) || !panelRef.current?.contains(target)) return
    lastPlace.current ??= new Range()
    lastPlace.current.selectNode(target)
  }
  useListener(document, 'focusin', markPlace, { active: open })

  function stopFromPlace(backwards: boolean) {
    const place = document.activeElement === document.body ? lastPlace.current : null
    const stops = backwards ? tabStops(panelRef.current).toReversed() : tabStops(panelRef.current)
    return stops.find((stop) => place?.comparePoint(stop, 0) === (backwards ? -1 : 1))
  }

  // A held Enter on Revoke would go on to revoke the next phone, and the next.
  const passedTo = useRef<Element>(null)
  const goOn = useLatest(() => {
    // Collapsed when its element has gone: a press on the dialog's blank parts also takes the focus.
    if (document.activeElement !== document.body || !lastPlace.current?.collapsed || !isTopLayer(layer))
      return
    restoreFocus(stopFromPlace(false) ?? stopFromPlace(true) ?? panelRef.current, true)
    passedTo.current = document.activeElement
  })
  function ignoreHeldEnter(event: KeyboardEvent) {
    if (event.key === 'Enter' && event.repeat && event.target === passedTo.current) event.preventDefault()
  }
  useListener(document, 'keydown', ignoreHeldEnter, { active: open })

  useEffect(() => {
    const panel = panelRef.current
    if (!open || !panel) return
    let frame = 0
    // Two frames: a list that knows a better place, such as its new entry, goes there in the first.
    function goOnSoon() {
      if (document.activeElement !== document.body || !isLastInputByKeyboard()) return
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(() => (frame = requestAnimationFrame(goOn)))
    }
    const changes = new MutationObserver(goOnSoon)
    changes.observe(panel, { childList: true, subtree: true })
    // The control may have gone while a question lay above it.
    document.addEventListener('focusout', goOnSoon)
    return () => {
      cancelAnimationFrame(frame)
      changes.disconnect()
      document.removeEventListener('focusout', goOnSoon)
    }
  }, [open, panelRef, goOn])

  return stopFromPlace
}
