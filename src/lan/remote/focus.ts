// A focus that came by keyboard must not fall to the page, where the next Enter is Take.

/** The first of these in the page; none of them touches the show. */
const SAFE_PLACES = '.crumbs button, .books button, nav [aria-current="page"]'

/** To the control that had it, or to a safe place when that has left the page. */
export function returnFocus(control: Element | null): void {
  if (control === document.body) return
  const place = control?.isConnected ? control : document.querySelector(SAFE_PLACES)
  if (place instanceof HTMLElement) place.focus({ preventScroll: true })
}

/** Sees every click after its control has: a book, a chapter or Cancel is gone by then. */
export function keepFocus({ detail }: MouseEvent): void {
  const byKeyboard = detail === 0
  if (byKeyboard && document.activeElement === document.body) returnFocus(null)
}
