import { type ComponentProps, type RefObject, type SyntheticEvent, useLayoutEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { cn } from './cn.ts'

export interface OverlayRootProps extends Omit<ComponentProps<'div'>, 'ref'> {
  ref: RefObject<HTMLDivElement | null>
  closing: boolean
}

let rendered = 0
const nextOrder = () => ++rendered

const stop = (event: SyntheticEvent) => event.stopPropagation()

/**
 * The outermost element of an overlay, drawn into the page's body. React's events bubble through a portal, so those
 * that would act on the row or form around it end here. Presses and keys go on: the document's listeners need them.
 */
export function OverlayRoot({ ref, closing, className, ...props }: OverlayRootProps) {
  const [order] = useState(nextOrder)

  // Of two nested overlays that open together the inner one enters the page first, and would be drawn underneath.
  useLayoutEffect(() => {
    const root = ref.current
    const roots = [...document.querySelectorAll<HTMLElement>('[data-overlay-order]')]
    const first = roots.find((other) => Number(other.dataset.overlayOrder) >= order)
    if (root && first !== root) first?.before(root)
  }, [ref, order])

  return createPortal(
    <div
      ref={ref}
      role="presentation"
      inert={closing}
      data-overlay-order={order}
      className={cn(
        'fixed no-drag [--color-thumb:var(--color-thumb-raised)]',
        closing && 'pointer-events-none',
        className,
      )}
      onClick={stop}
      onDoubleClick={stop}
      onContextMenu={stop}
      onSubmit={stop}
      {...props}
    />,
    document.body,
  )
}
