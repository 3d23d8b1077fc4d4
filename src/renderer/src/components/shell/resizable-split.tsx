/*
 * Lays out two panes in a row or a column, with a divider between them that the pointer or the
 * keyboard moves. The caller owns the size: each render clamps the given value to what fits, draws
 * the sized pane at that width or height and lets the other fill the rest. A new size goes back
 * through `onResize` and shows once the caller passes it in again. A drag lives in state from the
 * press until the pointer is released, cancelled or loses its capture, and each move in between is
 * measured from where the drag began.
 */
import { type KeyboardEvent, type PointerEvent, type ReactNode, useId, useRef, useState } from 'react'
import { useElementSize } from '#render/host.tsx'
import { cn } from '../../ui/index.ts'

export interface ResizableSplitProps {
  direction: 'row' | 'column'
  /** The pane that has `size`; the other takes the rest. */
  sized: 'first' | 'second'
  size: number
  min: number
  max: number
  /** Room that the other pane always keeps. */
  minRest?: number | undefined
  /** What a double click restores. */
  defaultSize?: number | undefined
  /** Only for the operator's own drag or key: a size that does not fit is shown smaller and stays stored. */
  onResize: (size: number) => void
  label: string
  first: ReactNode
  second: ReactNode
  /** Hides the sized pane. Like `floating`, it leaves the content mounted. */
  collapsed?: boolean | undefined
  /** Lays the first pane of a row over the second. */
  floating?: boolean | undefined
  className?: string | undefined
  firstClassName?: string | undefined
  secondClassName?: string | undefined
}

const STEP = 16
const LARGE_STEP = 64

const AXES = {
  row: {
    side: 'width',
    at: 'clientX',
    orientation: 'vertical',
    back: 'ArrowLeft',
    forth: 'ArrowRight',
    divider: 'w-px cursor-col-resize before:inset-y-0 before:-inset-x-1 after:inset-y-0 after:-inset-x-px',
  },
  column: {
    side: 'height',
    at: 'clientY',
    orientation: 'horizontal',
    back: 'ArrowUp',
    forth: 'ArrowDown',
    divider: 'h-px cursor-row-resize before:inset-x-0 before:-inset-y-1 after:inset-x-0 after:-inset-y-px',
  },
} as const

const FLOATING =
  'absolute inset-y-0 left-0 z-(--z-floating) max-w-[calc(100%-3rem)] animate-drawer-in rounded-card bg-surface shadow-float'

export function ResizableSplit(props: ResizableSplitProps) {
  const { direction, sized, min, max, minRest = 0, defaultSize, collapsed } = props
  const axis = AXES[direction]
  const sizedId = useId()
  const containerRef = useRef<HTMLDivElement>(null)
  const room = useElementSize(containerRef)[axis.side]
  const [drag, setDrag] = useState<{ pointerId: number; from: number; size: number } | null>(null)

  // A room of 0 counts as not measured yet, so `max` alone limits the size then. With a room of
  // 1000, `minRest` 300 and `max` 800 the limit is 700. With a room of 400 and `min` 200 it would
  // be 100 but is raised to 200, so `min` wins over `minRest` and `upper` is not below `min`.
  const upper = room > 0 ? Math.max(min, Math.min(max, Math.floor(room - minRest))) : max
  const clamp = (size: number) => Math.round(Math.min(Math.max(size, min), upper))
  const shown = clamp(props.size)
  // Moving right or down grows the first pane but shrinks the second. With the second pane sized
  // at 300, a drag of 30 to the right gives 300 - 30 = 270.
  const sign = sized === 'first' ? 1 : -1
  // Floating applies to a sized first pane in a row; in other layouts the flag is ignored. A
  // floating pane also hides the divider, so it cannot be resized.
  const floats = !!props.floating && direction === 'row' && sized === 'first'

  // Compares with the size on screen, not with the stored one, so a gesture that moves nothing
  // leaves the stored size alone. If 900 is stored but only 700 fits, pressing End wants 700,
  // equals `shown`, and the 900 survives for a wider window.
  function commit(wanted: number) {
    if (clamp(wanted) !== shown) props.onResize(clamp(wanted))
  }

  function startDrag(event: PointerEvent) {
    if (event.button !== 0) return
    event.preventDefault()
    // The divider is one pixel wide, so the pointer leaves it at once. Capture keeps the move and
    // release events coming to it.
    event.currentTarget.setPointerCapture(event.pointerId)
    // The drag starts from the size shown, not the stored one, or the divider would jump on the
    // first move when the stored size does not fit.
    setDrag({ pointerId: event.pointerId, from: event[axis.at], size: shown })
  }

  function moveDrag(event: PointerEvent) {
    // The size is worked out from the start of the drag, not added up move by move, so rounding
    // does not pile up. After overshooting a limit, the pointer has to come back to that point
    // before the divider follows again. Other pointers are ignored, as is any move while `drag` is
    // null.
    if (event.pointerId === drag?.pointerId) commit(drag.size + sign * (event[axis.at] - drag.from))
  }

  function endDrag({ pointerId, currentTarget: divider }: PointerEvent<HTMLElement>) {
    // Release, cancel and lost capture all arrive here, and one release can cause two of them. The
    // later call finds no drag and stops.
    if (pointerId !== drag?.pointerId) return
    setDrag(null)
    if (!divider.matches(':focus-visible')) divider.blur()
  }

  function onKeyDown(event: KeyboardEvent) {
    // The arrows follow the screen, not the size: with the second pane sized, `step` is -16, so
    // ArrowRight shrinks that pane and ArrowLeft grows it.
    const step = sign * (event.shiftKey ? LARGE_STEP : STEP)
    const sizes: Record<string, number> = {
      [axis.forth]: shown + step,
      [axis.back]: shown - step,
      Home: min,
      End: upper,
    }
    const wanted = sizes[event.key]
    if (wanted === undefined) return
    event.preventDefault()
    // Keeps a key that the divider has used from also reaching key handlers further out. Keys not
    // in the table return earlier and pass through untouched.
    event.stopPropagation()
    commit(wanted)
  }

  // The sized pane gets the id that the divider's `aria-controls` points at, the fixed width or
  // height, and the collapsed state. The other pane simply grows into the remaining room.
  function pane(which: 'first' | 'second', className: string | undefined) {
    const isSized = which === sized
    return (
      <div
        id={isSized ? sizedId : undefined}
        hidden={isSized && collapsed}
        style={isSized ? { [axis.side]: shown } : undefined}
        className={cn(
          'flex min-h-0 min-w-0 flex-col overflow-hidden',
          isSized ? ['flex-none', floats && FLOATING] : 'isolate flex-1',
          className,
        )}
      >
        {props[which]}
      </div>
    )
  }

  return (
    <div
      ref={containerRef}
      className={cn(
        'relative flex min-h-0 min-w-0 flex-1',
        direction === 'column' && 'flex-col',
        props.className,
      )}
    >
      {pane('first', props.firstClassName)}
      <div
        role="separator"
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- a separator with a value is a widget
        tabIndex={0}
        hidden={collapsed || floats}
        aria-label={props.label}
        aria-orientation={axis.orientation}
        aria-controls={sizedId}
        aria-valuenow={shown}
        aria-valuemin={min}
        aria-valuemax={upper}
        data-dragging={drag ? '' : undefined}
        className={cn(
          'relative z-(--z-divider) shrink-0 touch-none bg-line outline-none before:absolute',
          'after:absolute after:bg-focus after:opacity-0 after:transition-opacity after:duration-150',
          'hover:after:opacity-100 focus-visible:after:opacity-100 data-dragging:after:opacity-100',
          axis.divider,
        )}
        onPointerDown={startDrag}
        onPointerMove={moveDrag}
        onPointerUp={endDrag}
        onPointerCancel={endDrag}
        onLostPointerCapture={endDrag}
        // A dragged divider must not take the arrows away from the show.
        onMouseDown={(event) => event.preventDefault()}
        onDoubleClick={() => defaultSize !== undefined && commit(defaultSize)}
        onKeyDown={onKeyDown}
      />
      {pane('second', props.secondClassName)}
    </div>
  )
}
