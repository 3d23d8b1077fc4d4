/** The overlay or toast that an event happened in; null for the window under them all. */
const surfaceOf = ({ target }: Event): Element | null =>
  target instanceof Element ? target.closest('[data-overlay-order], [data-toast]') : null

/**
 * Many people double-click every button. When the first click opens or closes an overlay, the second would land on
 * whatever is there now: the backdrop, a question's Delete, or Take. So it counts only where the first one was.
 * The window's root calls this once. Returns the function that stops it.
 */
export function confineRepeatedClicks(): () => void {
  const watching = new AbortController()
  let firstSurface: Element | null = null

  function confine(event: MouseEvent): void {
    if (event.type === 'mousedown' && event.detail < 2) firstSurface = surfaceOf(event)
    if (event.detail < 2 || surfaceOf(event) === firstSurface) return
    event.preventDefault()
    event.stopPropagation()
  }
  for (const type of ['mousedown', 'click', 'dblclick'] as const) {
    window.addEventListener(type, confine, { capture: true, signal: watching.signal })
  }
  return () => watching.abort()
}
