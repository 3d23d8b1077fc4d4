/*
 * Shows a hint bubble by the control it wraps, after a delay, on hover or keyboard focus. Tooltip
 * owns the open state and a single timer, which the wrapper's events start or cancel; Bubble is
 * drawn through a portal into the body, is placed against the wrapper and asks to be closed
 * through onClose. `open` says whether the hint is wanted and `mounted` whether it is in the page,
 * so the bubble can fade out after `open` has turned false.
 */
import {
  type ReactElement,
  type ReactNode,
  type RefObject,
  useCallback,
  useEffect,
  useRef,
  useState,
} from 'react'
import { createPortal } from 'react-dom'
import { useListener } from '../utils/hooks/use-listener.ts'
import { isKeyboardFocused } from '../utils/input/focus-modality.ts'
import { cn } from './cn.ts'
import { Kbd } from './kbd.tsx'
import { DURATION } from './motion.ts'
import { computeTooltipPosition, type Geometry, type TooltipSide } from './placement.ts'
import { usePresence } from './presence.ts'
import { usePlacement } from './use-anchored-position.ts'

export interface TooltipProps {
  label: ReactNode
  shortcut?: string | undefined
  children: ReactElement
  side?: TooltipSide | undefined
  disabled?: boolean | undefined
  delayMs?: number | undefined
}

/** The bubble is decoration: the control keeps its own accessible name. */
export function Tooltip({ children, disabled, delayMs = 350, ...bubble }: TooltipProps) {
  const wrapperRef = useRef<HTMLSpanElement>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const [open, setOpen] = useState(false)
  // Set during render, so that React renders again before it commits a disabled control with its
  // hint still open.
  if (disabled && open) setOpen(false)
  const { mounted } = usePresence(open, DURATION.tooltipOut)

  // The cleanup runs on unmount and when `disabled` turns true, so a delay already running cannot
  // open the hint afterwards.
  useEffect(() => (disabled ? undefined : () => clearTimeout(timer.current)), [disabled])

  // Each call restarts the delay, so hover and focus share one timer and the later call's
  // condition counts. A mouse press hides the hint first and moves the focus after, which starts
  // the timer anew; `stillWanted`, asked only when the delay ends, can then turn that opening
  // down.
  function showLater(stillWanted = () => true) {
    clearTimeout(timer.current)
    if (!disabled) timer.current = setTimeout(() => stillWanted() && setOpen(true), delayMs)
  }
  function hide() {
    clearTimeout(timer.current)
    setOpen(false)
  }

  return (
    <>
      {/* The wrapper stays while disabled: without it the control would be mounted anew and lose the focus. */}
      <span
        ref={wrapperRef}
        role="presentation"
        className="inline-flex"
        onPointerEnter={() => showLater()}
        onPointerLeave={hide}
        // Asked when the delay ends: a closing overlay settles the modality just after the focus event.
        onFocus={({ target }) =>
          showLater(() => isKeyboardFocused(target) && document.activeElement === target)
        }
        onBlur={hide}
        onMouseDown={hide}
      >
        {children}
      </span>
      {mounted && <Bubble {...bubble} open={open} anchorRef={wrapperRef} onClose={() => setOpen(false)} />}
    </>
  )
}

interface BubbleProps extends Pick<TooltipProps, 'label' | 'shortcut' | 'side'> {
  open: boolean
  anchorRef: RefObject<HTMLElement | null>
  onClose: () => void
}

function Bubble({ label, shortcut, side, open, anchorRef, onClose }: BubbleProps) {
  const ref = useRef<HTMLDivElement>(null)
  // Stable for as long as `side` is: usePlacement rebuilds its size observer whenever this
  // function changes, which would otherwise be on each render.
  const place = useCallback((...geometry: Geometry) => computeTooltipPosition(...geometry, side), [side])
  const position = usePlacement(open, anchorRef, ref, place)

  // The wrapper hears nothing when the pointer leaves the window, or the window loses the focus, over the control.
  useListener(window, 'blur', onClose, { active: open })
  useListener(document.documentElement, 'mouseleave', onClose, { active: open })
  useListener(document, 'keydown', ({ key }) => key === 'Escape' && onClose(), {
    active: open,
    capture: true,
  })

  return createPortal(
    <div
      ref={ref}
      role="tooltip"
      style={{ top: position?.top ?? 0, left: position?.left ?? 0 }}
      className={cn(
        'pointer-events-none fixed z-(--z-tooltip) flex h-7 w-max max-w-[calc(100vw-16px)] items-center gap-2 rounded-field px-2.5',
        'bg-ink text-caption font-medium text-surface shadow-soft',
        open ? 'animate-fade-in' : 'animate-fade-out-fast',
        !position && 'invisible',
      )}
    >
      <span className="truncate">{label}</span>
      {shortcut && <Kbd keys={shortcut} tone="onDark" className="-mr-1" />}
    </div>,
    document.body,
  )
}
