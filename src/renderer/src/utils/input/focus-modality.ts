// A click focuses a button too, but gives it no keys: Enter stays Take and the arrows stay Next and Previous.
// Only an element that was reached by keyboard keeps them for itself.
import { hasOpenModal } from './modal-stack.ts'

let lastInput: 'keyboard' | 'pointer' = 'pointer'
let keyboardFocused: EventTarget | null = null

/** The style sheet reads the mark, so that the outline shows exactly where the keys go. */
function setKeyboardFocused(target: EventTarget | null, page: Document): void {
  keyboardFocused = target
  page.documentElement.dataset.focusBy = target ? 'keyboard' : 'pointer'
}

/** The window's root calls this once. Returns the function that stops it. */
export function trackFocusModality(page: Document = document): () => void {
  const tracking = new AbortController()
  const listen = (type: string, listener: (event: Event) => void) =>
    page.addEventListener(type, listener, { capture: true, signal: tracking.signal })
  const onPress = () => {
    lastInput = 'pointer'
    setKeyboardFocused(null, page)
  }

  listen('keydown', () => (lastInput = 'keyboard'))
  listen('pointerdown', onPress)
  listen('mousedown', onPress)
  // An element that loses the focus together with its window stays the active one, and gets a `focusin` on return.
  // The Alt+Tab that left must not turn the button that was clicked last into one that keeps Enter.
  let parked: EventTarget | null = null
  listen('focusout', ({ target }) => (parked = target === page.activeElement ? target : null))
  listen('focusin', ({ target }) => {
    if (target !== parked) setKeyboardFocused(lastInput === 'keyboard' ? target : null, page)
    parked = null
  })

  return () => {
    tracking.abort()
    keyboardFocused = null
    delete page.documentElement.dataset.focusBy
  }
}

export const isLastInputByKeyboard = (): boolean => lastInput === 'keyboard'

export const isKeyboardFocused = (element: EventTarget | null | undefined): boolean =>
  !!element && element === keyboardFocused

/** Whether a composite widget handles its own arrows, Home and End. Under an overlay the show has no use for them. */
export const widgetOwnsNavKeys = (target: EventTarget | null | undefined): boolean =>
  isKeyboardFocused(target) || hasOpenModal()

/** Focuses an overlay's opener with the modality that it had, whatever closed the overlay. */
export function restoreFocus(element: Element | null | undefined, keyboard: boolean): void {
  if (!(element instanceof HTMLElement || element instanceof SVGElement)) return
  const page = element.ownerDocument
  element.focus({ focusVisible: keyboard })
  if (keyboard && page.activeElement === element) setKeyboardFocused(element, page)
  if (!keyboard && keyboardFocused === element) setKeyboardFocused(null, page)
}
