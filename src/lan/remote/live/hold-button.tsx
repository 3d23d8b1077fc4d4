import { type KeyboardEvent, type PointerEvent, type ReactNode, useEffect, useRef, useState } from 'react'
import { cmd, type CommandName, useBusy } from '../commands.ts'
import { L } from '../texts.ts'
import { toast } from '../toast.tsx'

const HOLD_MS = 600

interface HoldButtonProps {
  /** Names the button, whichever command it sends at the moment. */
  control: string
  command: CommandName
  /** Without it, a plain click sends. */
  needsHold: boolean
  className: string
  children: ReactNode
}

const isPressKey = ({ key }: KeyboardEvent) => key === 'Enter' || key === ' '

/** For what a stray thumb must not do to a service. */
export function HoldButton({ control, command, needsHold, className, children }: HoldButtonProps) {
  const busy = useBusy(control)
  const [holding, setHolding] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout> | null>(null)
  /** By the time the finger lifts, "Go off air" has become "Go live": that click must do nothing. */
  const pressWasHold = useRef(false)

  useEffect(() => () => clearTimeout(timer.current ?? undefined), [])

  function cancel(): void {
    clearTimeout(timer.current ?? undefined)
    timer.current = null
    setHolding(false)
  }

  function press(): void {
    if (timer.current !== null) return
    pressWasHold.current = needsHold
    if (!needsHold || busy) return
    setHolding(true)
    timer.current = setTimeout(() => {
      cancel()
      void cmd(command, {}, control)
    }, HOLD_MS)
  }

  function release(): void {
    if (timer.current !== null) toast(L.holdToConfirm, 'info')
    cancel()
  }

  function pointerDown({ button, pointerId, target }: PointerEvent): void {
    if (button !== 0) return
    // A finger is captured by what it touches, and would never be seen to leave.
    if (target instanceof Element && target.hasPointerCapture(pointerId))
      target.releasePointerCapture(pointerId)
    press()
  }

  function keyDown(event: KeyboardEvent): void {
    if (!isPressKey(event)) return
    if (needsHold || event.repeat) event.preventDefault()
    if (!event.repeat) press()
  }

  function click(): void {
    if (!needsHold && !pressWasHold.current) void cmd(command, {}, control)
    pressWasHold.current = false
  }

  return (
    <button
      className={`button stacked hold ${className}`}
      aria-disabled={busy}
      data-holding={holding}
      onPointerDown={pointerDown}
      onPointerUp={release}
      onPointerLeave={cancel}
      onPointerCancel={cancel}
      onKeyDown={keyDown}
      onKeyUp={(event) => isPressKey(event) && release()}
      onBlur={cancel}
      onClick={click}
      onContextMenu={(event) => event.preventDefault()}
    >
      {children}
    </button>
  )
}
