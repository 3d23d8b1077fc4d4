import { type RefObject, useEffect } from 'react'
import { tabStops } from '../../ui/index.ts'
import { isKeyboardFocused, restoreFocus } from '../../utils/input/focus-modality.ts'
import { hasOpenModal } from '../../utils/input/modal-stack.ts'

export const searchFieldIn = (section: Element | null): HTMLInputElement | null | undefined =>
  section?.querySelector<HTMLInputElement>('input[type="search"]:enabled')

/**
 * A control may go while the keyboard is on it, or on the dialog that it opened: a list's last row, the button of an
 * empty state. Left on the page, the focus would turn the next Enter into Take, so it goes to the section's top.
 */
export function useKeptFocus(sectionRef: RefObject<HTMLElement | null>, active: boolean): void {
  useEffect(() => {
    const section = sectionRef.current
    if (!section || !active) return undefined
    const listening = new AbortController()
    const changes = new MutationObserver(checkSoon)
    let control: Element | null = null
    let frame = 0

    function watch(next: Element | null) {
      control = next
      if (next) changes.observe(document.body, { childList: true, subtree: true })
      else changes.disconnect()
    }
    const isLost = () => control?.isConnected === false && document.activeElement === document.body
    function check() {
      if (isLost() && !hasOpenModal()) restoreFocus(searchFieldIn(section) ?? tabStops(section)[0], true)
    }
    // Two frames: a list that knows a better place, such as the next row, goes there in the first.
    function checkSoon() {
      if (control?.isConnected !== false) return
      frame ||= requestAnimationFrame(() => {
        frame = requestAnimationFrame(() => {
          frame = 0
          check()
        })
      })
    }
    function onFocus({ target }: Event) {
      if (!(target instanceof Element) || target.closest('[data-overlay-order]')) return
      watch(section?.contains(target) && isKeyboardFocused(target) ? target : null)
    }

    const options = { capture: true, signal: listening.signal }
    document.addEventListener('focusin', onFocus, { signal: listening.signal })
    document.addEventListener('focusout', checkSoon, options)
    document.addEventListener('pointerdown', () => watch(null), options)
    return () => {
      listening.abort()
      changes.disconnect()
      cancelAnimationFrame(frame)
    }
  }, [sectionRef, active])
}
