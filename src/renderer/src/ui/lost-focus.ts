import { isKeyboardFocused, restoreFocus } from '../utils/input/focus-modality.ts'
import { hasOpenModal } from '../utils/input/modal-stack.ts'
import { groupShortcutFor, liveShortcutFor } from '../utils/input/shortcuts.ts'
import { tabStops } from './tab-stops.ts'

/** An element that has the focus, and what is left of it when it goes. */
export interface FocusPlace {
  element: Element | null
  /** It had the focus from the keyboard. */
  keyboard: boolean
  /** The point behind it: a range outlives its element. */
  behind: Range
}

export function placeOf(element: Element | null): FocusPlace {
  const behind = new Range()
  if (element?.parentNode) behind.setStartAfter(element)
  return { element, keyboard: isKeyboardFocused(element), behind }
}

/** What keeps its keys from the show, whatever its controls were pressed with. */
const FORM = '[role="dialog"], [data-theme-editor]'
const AREA = `${FORM}, :is(aside, main, nav, section):not(:is(aside, main, section, ${FORM}) *)`
const OVERLAY = '[data-overlay-order]'

function areaAround({ element, behind: { startContainer } }: FocusPlace): HTMLElement | null | undefined {
  const parent = startContainer instanceof Element ? startContainer : startContainer.parentElement
  const area = parent?.closest<HTMLElement>(AREA)
  // A toast lies in no area. A closed overlay has given the focus back, to the page if it came from there.
  if (area || element?.closest(OVERLAY)) return area
  return [...document.querySelectorAll('main')].find((main) => main.checkVisibility())
}

const isGone = (element: Element | null) => !element?.isConnected || element.matches(':disabled, [inert] *')

let lost: FocusPlace | null = null
let kept: { area: HTMLElement; behind: Range } | null = null

function keep(): void {
  const place = lost
  lost = null
  if (!place || document.activeElement !== document.body) return
  const area = areaAround(place)
  if (!area || area.closest('[inert]')) return
  // Elsewhere it may have been left on purpose, by a click on the page.
  if (!area.matches('[role="dialog"]') && !isGone(place.element)) return
  if (!area.matches(FORM)) {
    if (!place.keyboard || hasOpenModal()) return
    area.tabIndex = -1
  }
  restoreFocus(area, place.keyboard)
  kept = { area, behind: place.behind }
}

/** Two frames: a list that knows a better place, such as the next row, goes there in the first. */
export function keepFocusNear(place: FocusPlace): void {
  lost = place
  requestAnimationFrame(() => requestAnimationFrame(() => lost === place && keep()))
}

function onFocusOut({ target, relatedTarget }: FocusEvent): void {
  // With the window an element loses the focus and stays the active one.
  if (!(target instanceof Element) || target === document.activeElement) return
  // A click on its blank parts is a click on the page.
  if (target === kept?.area && !target.matches(FORM)) target.removeAttribute('tabindex')
  if (relatedTarget) return
  if (!target.closest(`${OVERLAY}[inert]`)) keepFocusNear(placeOf(target))
}

function onKeyDown(event: KeyboardEvent): void {
  // The key may be faster than the frames.
  keep()
  if (!kept || document.activeElement !== kept.area) return
  const { area, behind } = kept
  if (event.key === 'Tab') {
    const stops = tabStops(area.closest(OVERLAY) ?? document.body)
    const next = event.shiftKey
      ? stops.findLast((stop) => behind.comparePoint(stop, 0) < 0)
      : stops.find((stop) => behind.comparePoint(stop, 0) > 0)
    if (!next) return
    event.preventDefault()
    event.stopPropagation()
    next.focus()
  } else if (isKeyboardFocused(area) && !area.matches(FORM)) {
    const action = liveShortcutFor(event)
    if (action === 'take') event.preventDefault()
    // Whoever steers the show again means Take with the next Enter.
    else if (action ?? groupShortcutFor(event)) area.blur()
  }
}

/**
 * A control may go when it is pressed. Left on the page, the focus would turn a keyboard user's next Enter into Take;
 * on a neighbour that Enter would press another thing. So it stays on the area around the control, where Enter does
 * nothing, and Tab goes on from the control's place. The window's root calls this once. Returns the function that stops it.
 */
export function keepLostFocus(): () => void {
  const watching = new AbortController()
  const options = { capture: true, signal: watching.signal }
  document.addEventListener('focusout', onFocusOut, options)
  document.addEventListener('keydown', onKeyDown, options)
  return () => watching.abort()
}
