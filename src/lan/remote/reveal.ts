// The page follows the show, but never pulls a list from under a finger.

const SCROLL_GUARD_MS = 3000
const MARGIN_PX = 12

let touchedAt = 0

export const noteTouch = (): void => void (touchedAt = Date.now())
export const clearScrollGuard = (): void => void (touchedAt = 0)

function scrollerOf(element: Element): Element | null {
  let parent = element.parentElement
  while (parent && getComputedStyle(parent).overflowY !== 'auto') parent = parent.parentElement
  return parent
}

/** By hand: old Safari ignores the options of `scrollIntoView`, and scrolls the whole page with it. */
export function scrollToShow(element: Element | null | undefined, place: 'top' | 'middle' | 'nearest'): void {
  const scroller = element && scrollerOf(element)
  if (!scroller) return
  const view = scroller.getBoundingClientRect()
  const box = element.getBoundingClientRect()
  const toTop = box.top - view.top - MARGIN_PX
  const toBottom = box.bottom - view.bottom + MARGIN_PX
  const distances = {
    top: toTop,
    middle: (toTop + toBottom) / 2,
    nearest: Math.min(toTop, Math.max(0, toBottom)),
  }
  scroller.scrollTop += distances[place]
}

export function reveal(element: Element | null | undefined, place: 'top' | 'nearest'): void {
  if (Date.now() - touchedAt > SCROLL_GUARD_MS) scrollToShow(element, place)
}

export function centreInRow(chip: Element | null | undefined): void {
  const row = chip?.parentElement
  if (!row) return
  const [view, box] = [row.getBoundingClientRect(), chip.getBoundingClientRect()]
  row.scrollLeft += (box.left + box.right - view.left - view.right) / 2
}
