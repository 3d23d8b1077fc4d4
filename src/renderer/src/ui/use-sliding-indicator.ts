import { type CSSProperties, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { DURATION, EASE_SMOOTH, prefersReducedMotion } from './motion.ts'
import { useMeasured } from './use-measured.ts'

interface Box {
  x: number
  y: number
  w: number
  h: number
}

const GLIDE = ['transform', 'width', 'height', 'opacity']
  .map((property) => `${property} ${DURATION.indicator}ms ${EASE_SMOOTH}`)
  .join(', ')

/** From rectangles, because layout offsets are whole pixels; scaled back, because a dialog may still be scaling in. */
function boxOf(item: HTMLElement | null, container: HTMLElement): Box | null {
  if (!item?.offsetWidth) return null
  const outer = container.getBoundingClientRect()
  const inner = item.getBoundingClientRect()
  const scale = outer.width / Number.parseFloat(getComputedStyle(container).width) || 1
  return {
    x: (inner.left - outer.left) / scale - container.clientLeft + container.scrollLeft,
    y: (inner.top - outer.top) / scale - container.clientTop + container.scrollTop,
    w: inner.width / scale,
    h: inner.height / scale,
  }
}

/**
 * One marker that glides to the item whose `attr` is `activeKey`. Give `ref` to the positioned container of the
 * items and `style` to a marker placed at its top left corner.
 */
export function useSlidingIndicator(
  activeKey: string | null,
  { attr = 'data-tab', axis = 'x' }: { attr?: string; axis?: 'x' | 'both' } = {},
) {
  const ref = useRef<HTMLDivElement>(null)
  const [box, store] = useMeasured<Box>()
  const [glides, setGlides] = useState(false)
  const measured = box !== null

  useLayoutEffect(() => {
    const container = ref.current
    if (!container) return
    const find = () =>
      activeKey === null ? null : container.querySelector<HTMLElement>(`[${attr}="${CSS.escape(activeKey)}"]`)
    let current = true
    const measure = () => current && store(boxOf(find(), container))
    measure()
    void document.fonts.ready.then(measure)
    const observer = new ResizeObserver(measure)
    for (const element of [container, ...container.querySelectorAll(`[${attr}]`)]) observer.observe(element)
    return () => {
      current = false
      observer.disconnect()
    }
  }, [activeKey, attr, store])

  // A frame after the first box, so that the marker does not glide in from the corner.
  useEffect(() => {
    if (!measured) return
    const frame = requestAnimationFrame(() => setGlides(true))
    return () => cancelAnimationFrame(frame)
  }, [measured])

  const style: CSSProperties = {
    transition: glides && !prefersReducedMotion() ? GLIDE : 'none',
    ...(box
      ? {
          transform: `translate3d(${box.x}px, ${axis === 'both' ? box.y : 0}px, 0)`,
          width: box.w,
          height: axis === 'both' ? box.h : undefined,
        }
      : { opacity: 0 }),
  }
  return { ref, style, measured }
}
