/*
 * Places a floating panel beside its anchor and animates it in and out. `usePresence` decides
 * whether it is in the tree at all, `useAnchoredPosition` where it goes, and
 * `useFrozenWhileClosed` what it shows while it closes. All three hooks run before the early
 * return, because React needs the same hooks in the same order on each render.
 */
import type { RefObject } from 'react'
import { cn } from './cn.ts'
import { DURATION } from './motion.ts'
import { OverlayRoot, type OverlayRootProps } from './overlay-root.tsx'
import type { AnchorAlign, AnchorLike, AnchorSide } from './placement.ts'
import { useFrozenWhileClosed, usePresence } from './presence.ts'
import { useAnchoredPosition } from './use-anchored-position.ts'

interface AnchoredPanelProps extends Omit<OverlayRootProps, 'closing' | 'style'> {
  open: boolean
  anchorRef: RefObject<AnchorLike | null>
  align?: AnchorAlign | undefined
  side?: AnchorSide | undefined
}

/** The corner or edge nearest the anchor. */
function growsFrom(side: AnchorSide, align: AnchorAlign, up: boolean): string {
  // Bottom, center and up give "50% bottom": the panel sits above the anchor and grows upwards. On
  // the right side `up` plays no part.
  const along = { start: '0%', center: '50%', end: '100%' }[align]
  return side === 'right' ? `left ${along}` : `${along} ${up ? 'bottom' : 'top'}`
}

/** The floating surface of popovers, menus and select lists. Its classes can use `--anchor-width`. */
export function AnchoredPanel({
  ref,
  open,
  anchorRef,
  align = 'start',
  side = 'bottom',
  className,
  children,
  ...props
}: AnchoredPanelProps) {
  const { mounted, closing } = usePresence(open, DURATION.menuOut)
  const position = useAnchoredPosition(open, mounted, anchorRef, ref, align, side)
  // The caller may clear its children as it closes; the panel still needs something to show during
  // the exit animation.
  const content = useFrozenWhileClosed(open, children)
  if (!mounted) return null

  // Zeros stand in until the position is measured, while the panel is still transparent.
  const { top = 0, left = 0, up = false, anchorWidth = 0 } = position ?? {}
  const style = {
    top,
    left,
    transformOrigin: growsFrom(side, align, up),
    '--anchor-width': `${anchorWidth}px`,
  }
  return (
    <OverlayRoot
      ref={ref}
      closing={closing}
      data-overlay-root
      style={style}
      className={cn(
        'z-(--z-popover) w-max max-w-[calc(100vw-16px)] rounded-card bg-raised shadow-float',
        // Transparent rather than hidden until measured, so that it can take the focus at once.
        position ? (closing ? 'animate-pop-out' : 'animate-pop-in') : 'opacity-0',
        className,
      )}
      {...props}
    >
      {content}
    </OverlayRoot>
  )
}
