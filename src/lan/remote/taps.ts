const DOUBLE_TAP_MS = 400
const DOUBLE_TAP_PX = 24

let last: { event: MouseEvent; control: Element | null } | null = null

/** By time and place: Safari counts no taps. */
const isDoubleTap = (first: MouseEvent, second: MouseEvent) =>
  second.timeStamp - first.timeStamp < DOUBLE_TAP_MS &&
  Math.hypot(second.clientX - first.clientX, second.clientY - first.clientY) < DOUBLE_TAP_PX

/** Sees every click before its control does. */
export function guardTap(event: MouseEvent): void {
  const byKeyboard = event.detail === 0
  if (byKeyboard || !(event.target instanceof Element)) return
  const control = event.target.closest<HTMLElement>('button, .backdrop')
  // A tapped card must not keep a pedal's Space and Enter: they would put its slide back on air.
  control?.blur()

  if (control && last && control !== last.control && isDoubleTap(last.event, event)) {
    // The first tap has opened or closed something, and "Put on air", a slide or Take is under the finger now.
    event.preventDefault()
    event.stopPropagation()
  } else last = { event, control }
}
