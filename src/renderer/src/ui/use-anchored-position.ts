import { type RefObject, useCallback, useLayoutEffect } from 'react'
import { useListener } from '../utils/hooks/use-listener.ts'
import {
  type AnchorAlign,
  type AnchoredPosition,
  type AnchorLike,
  type AnchorSide,
  computeAnchoredPosition,
  type Geometry,
} from './placement.ts'
import { useMeasured } from './use-measured.ts'

type AnchorRef = RefObject<AnchorLike | null>
type PanelRef = RefObject<HTMLElement | null>

/** Runs `place` before paint and whenever the panel's size, a scroll offset or the window changes. */
export function usePlacement<T extends object>(
  active: boolean,
  anchorRef: AnchorRef,
  panelRef: PanelRef,
  place: (...geometry: Geometry) => T,
): T | null {
  const [position, store] = useMeasured<T>()

  const measure = useCallback(() => {
    const anchor = anchorRef.current
    const panel = panelRef.current
    if (!anchor || !panel) return
    // The layout size: the drawn one is still scaled by the entrance.
    const size = { width: panel.offsetWidth, height: panel.offsetHeight }
    store(place(anchor.getBoundingClientRect(), size, { width: innerWidth, height: innerHeight }))
  }, [anchorRef, panelRef, place, store])

  // After every render, so that new content is placed before it is painted.
  useLayoutEffect(() => {
    if (active) measure()
  })
  useLayoutEffect(() => {
    if (!active || !panelRef.current) return
    const observer = new ResizeObserver(measure)
    observer.observe(panelRef.current)
    return () => observer.disconnect()
  }, [active, panelRef, measure])
  useListener(window, 'scroll', measure, { active, capture: true })
  useListener(window, 'resize', measure, { active })
  // The anchor may lie in an overlay that was still scaling in.
  useListener(document, 'animationend', measure, { active })

  return position
}

/** Null until the panel has been measured once. While it closes it stays where it was. */
export function useAnchoredPosition(
  open: boolean,
  mounted: boolean,
  anchorRef: AnchorRef,
  panelRef: PanelRef,
  align: AnchorAlign = 'start',
  side: AnchorSide = 'bottom',
): AnchoredPosition | null {
  const place = useCallback(
    (...geometry: Geometry) => computeAnchoredPosition(...geometry, align, side),
    [align, side],
  )
  return usePlacement(open && mounted, anchorRef, panelRef, place)
}
