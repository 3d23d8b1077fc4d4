import {
  type KeyboardEvent,
  type ReactNode,
  type RefObject,
  useCallback,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { useLatest } from '../utils/hooks/use-latest.ts'
import { restoreFocus } from '../utils/input/focus-modality.ts'
import { ModalLayerContext, useModalLayer } from '../utils/input/modal-stack.ts'
import { AnchoredPanel } from './anchored-panel.tsx'
import { asOpener, focusRestsIn, returnFocus } from './opener.ts'
import type { AnchorAlign, AnchorSide } from './placement.ts'
import { AUTOFOCUS, FOCUSABLE, tabLeaves } from './tab-stops.ts'
import { useOutsidePress } from './use-outside-press.ts'

export interface PopoverProps {
  open: boolean
  onClose: () => void
  anchorRef: RefObject<HTMLElement | null>
  align?: AnchorAlign | undefined
  side?: AnchorSide | undefined
  /** The panel's accessible name. */
  label?: string | undefined
  autoFocus?: boolean | undefined
  /** The panel has no width or inner spacing of its own. */
  className?: string | undefined
  children: ReactNode
}

/** Dialogs are drawn under popovers: close a popover before asking a question from it. */
export function Popover({
  open,
  onClose,
  anchorRef,
  label,
  autoFocus = true,
  children,
  ...props
}: PopoverProps) {
  const panelRef = useRef<HTMLDivElement>(null)
  const layer = useModalLayer(open, onClose)
  useOutsidePress(open, [panelRef, anchorRef], onClose, true)

  // Read while rendering: by the time of the effect a field inside may have taken the focus.
  const focusAtRender = useMemo(() => (open ? asOpener(document.activeElement) : null), [open])
  const takeFocus = useLatest((panel: HTMLElement) => {
    if (autoFocus) (panel.querySelector<HTMLElement>(`${AUTOFOCUS}, ${FOCUSABLE}`) ?? panel).focus()
  })

  useEffect(() => {
    const panel = panelRef.current
    if (!focusAtRender || !panel) return
    // Opened from a menu by keyboard, the anchor has not had the focus, and still must get the keys back.
    const anchor = asOpener(anchorRef.current)
    const opener = { ...anchor, keyboard: anchor.keyboard || focusAtRender.keyboard }
    const frame = requestAnimationFrame(() => takeFocus(panel))
    return () => {
      cancelAnimationFrame(frame)
      if (focusRestsIn(panel)) returnFocus(opener)
    }
  }, [focusAtRender, anchorRef, takeFocus])

  /** The panel stands at the end of the page, so Tab past its ends goes on from the anchor instead. */
  function leaveOnTab({ key, shiftKey, currentTarget: panel }: KeyboardEvent) {
    if (key !== 'Tab' || !panel.contains(document.activeElement) || !tabLeaves(panel, shiftKey)) return
    restoreFocus(anchorRef.current, true)
    onClose()
  }

  return (
    <AnchoredPanel
      ref={panelRef}
      open={open}
      anchorRef={anchorRef}
      role="dialog"
      aria-label={label}
      tabIndex={-1}
      onKeyDown={leaveOnTab}
      {...props}
    >
      <ModalLayerContext value={layer}>{children}</ModalLayerContext>
    </AnchoredPanel>
  )
}

/** Give `anchorRef`, `toggle` and `open` to the trigger, and spread `props` onto the Popover. */
export function usePopover<Anchor extends HTMLElement = HTMLButtonElement>() {
  const [open, setOpen] = useState(false)
  const anchorRef = useRef<Anchor>(null)
  const toggle = useCallback(() => setOpen((was) => !was), [])
  const close = useCallback(() => setOpen(false), [])
  return {
    open,
    setOpen,
    toggle,
    close,
    anchorRef,
    /** For the button that opens and closes it. */
    trigger: { ref: anchorRef, 'aria-haspopup': 'dialog', expanded: open, onClick: toggle } as const,
    props: { open, onClose: close, anchorRef },
  }
}
