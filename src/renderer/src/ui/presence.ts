import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { DURATION, prefersReducedMotion } from './motion.ts'

/** Keeps an overlay in the page for its exit. A timer ends it, since an animation may never report its end. */
export function usePresence(
  open: boolean,
  exitMs: number = DURATION.overlayOut,
): { mounted: boolean; closing: boolean } {
  const [present, setPresent] = useState(open)
  if (open && !present) setPresent(true)
  const closing = present && !open

  useEffect(() => {
    if (!closing) return
    const timer = setTimeout(() => setPresent(false), prefersReducedMotion() ? 0 : exitMs)
    return () => clearTimeout(timer)
  }, [closing, exitMs])

  return { mounted: open || present, closing }
}

/** The last value that was neither null nor undefined: what an overlay shows after its owner has cleared it. */
export function useRetained<T>(value: T): T {
  const retained = useRef(value)
  useLayoutEffect(() => {
    retained.current = value ?? retained.current
  })
  // oxlint-disable-next-line react/refs -- as state, a value that is new on every render would never settle
  return value ?? retained.current
}

/** Follows `value` while open and holds it still during the exit. */
export function useFrozenWhileClosed<T>(open: boolean, value: T): T {
  return useRetained(open ? [value] : null)?.[0] ?? value
}

/** True from the first time that `active` is: a view mounts when it is first shown and then keeps its state. */
export function useActivated(active: boolean): boolean {
  const [activated, setActivated] = useState(active)
  if (active && !activated) setActivated(true)
  return activated || active
}
