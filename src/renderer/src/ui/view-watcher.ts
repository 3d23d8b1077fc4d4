import { flushSync } from 'react-dom'

/** How far above and below the visible part of a pane things are drawn. */
const AHEAD_PX = 600
/** A thumbnail costs some milliseconds, so what is not in sight yet comes a few at a time. */
const AHEAD_PER_FRAME = 3

interface Watched {
  near: boolean
  tell: (near: boolean) => void
}

export type ViewWatcher = ReturnType<typeof createViewWatcher>

/**
 * Tells the elements of one scrolling pane whether they are near its view. An observer alone reports after the
 * paint, which would show a frame of blanks: what is in sight is found by measuring, before the paint.
 */
export function createViewWatcher() {
  const watched = new Map<Element, Watched>()
  const ahead = new Set<Element>()
  let observer: IntersectionObserver | undefined
  let pane: Element | undefined
  let checkQueued = false
  let frame = 0

  function tell(element: Element, near: boolean): void {
    ahead.delete(element)
    const entry = watched.get(element)
    if (entry && entry.near !== near) entry.tell((entry.near = near))
  }

  function drawInSight(): void {
    checkQueued = false
    const view = pane?.getBoundingClientRect()
    if (!view?.height) return
    const inSight: Element[] = []
    for (const [element, { near }] of watched) {
      if (near) continue
      const { top, bottom } = element.getBoundingClientRect()
      if (bottom > view.top && top < view.bottom) inSight.push(element)
    }
    if (inSight.length > 0) flushSync(() => inSight.forEach((element) => tell(element, true)))
  }

  function drawAhead(): void {
    for (const element of [...ahead].slice(0, AHEAD_PER_FRAME)) tell(element, true)
    frame = ahead.size > 0 ? requestAnimationFrame(drawAhead) : 0
  }

  function onReport(entries: IntersectionObserverEntry[]): void {
    for (const { target, isIntersecting } of entries) {
      if (!isIntersecting) tell(target, false)
      else if (watched.get(target)?.near === false) ahead.add(target)
    }
    if (ahead.size === 0) return
    drawInSight()
    frame ||= requestAnimationFrame(drawAhead)
  }

  return {
    attach: (root: Element): (() => void) => {
      pane = root
      observer = new IntersectionObserver(onReport, { root, rootMargin: `${AHEAD_PX}px 0px` })
      for (const element of watched.keys()) observer.observe(element)
      root.addEventListener('scroll', drawInSight)
      return () => {
        root.removeEventListener('scroll', drawInSight)
        observer?.disconnect()
        pane = observer = undefined
      }
    },

    watch: (element: Element, onChange: Watched['tell']): (() => void) => {
      watched.set(element, { near: false, tell: onChange })
      observer?.observe(element)
      if (!checkQueued) queueMicrotask(drawInSight)
      checkQueued = true
      return () => {
        watched.delete(element)
        ahead.delete(element)
        observer?.unobserve(element)
      }
    },
  }
}
