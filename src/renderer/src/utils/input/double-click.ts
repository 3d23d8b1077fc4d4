// A first click can move things under the pointer: the new cue scrolls in, a library preview gives way to the show
// flow, the band of picked rows goes. The second click then lands on something else, so it is caught here, for the
// whole window, and does what the first one aimed at.
import type { MouseEvent as ReactMouseEvent } from 'react'
import { isSelectClick } from './multi-select.ts'

/** Further than this the second press was the start of a drag. */
const SLIP_PX = 8

let aiming: AbortController | undefined

/** The later clicks of a double click, which a card or a row must not take for clicks of its own. */
export const isRepeatedClick = ({ detail }: ReactMouseEvent): boolean => detail > 1

/** A click handler for a control that acts at once and moves what lies around it: a double click acts once. */
export const onceOnClick =
  (action: () => void) =>
  (click: ReactMouseEvent): void => {
    aimDoubleClick(click)
    action()
  }

/** Call it from a first click. `action` runs when that turns out to be a plain double click. */
export function aimDoubleClick(first: ReactMouseEvent, action?: () => unknown): void {
  aiming?.abort()
  // Enter on a button clicks without a count.
  if (first.detail !== 1) return
  const gesture = (aiming = new AbortController())
  const listen = (
    type: 'mousedown' | 'mouseup' | 'click' | 'dblclick',
    listener: (event: MouseEvent) => void,
  ) => window.addEventListener(type, listener, { capture: true, signal: gesture.signal })
  const swallow = (event: MouseEvent) => {
    if (event.detail < 2) return
    event.preventDefault()
    event.stopPropagation()
  }

  listen('mousedown', ({ detail }) => detail < 2 && gesture.abort())
  // Not dblclick: the browser sends none when the pressed element has gone before the release.
  listen('mouseup', (event) => {
    const slipped = Math.hypot(event.clientX - first.clientX, event.clientY - first.clientY) > SLIP_PX
    if (event.detail === 2 && event.button === 0 && !slipped && !isSelectClick(event)) action?.()
  })
  listen('click', swallow)
  listen('dblclick', swallow)
}
