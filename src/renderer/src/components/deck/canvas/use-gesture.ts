/*
 * Turns pointer events into editor actions. begin stores the press in a ref; each move heard on
 * the document hands the whole travel since then to stepGesture, dispatches its action and keeps
 * its aids for drawing. The release clears the ref and dispatches endGesture. The ref holds one
 * gesture at a time, so callers have to check isRunning before begin.
 */
import { type PointerEvent as ReactPointerEvent, useRef, useState } from 'react'
import type { DesignElement } from '#core/decks/design.ts'
import { useListener } from '../../../utils/hooks/use-listener.ts'
import type { Dispatch } from '../editor-action.ts'
import { type Aids, type Gesture, stepGesture } from './gesture.ts'

/** In screen pixels: a click is never quite still. */
const DRAG_THRESHOLD = 3

/**
 * Gives each gesture its own key: all moves of one share, say, drag:4, and the next gets another
 * number.
 */
let gestureSeq = 0

interface Running {
  gesture: Gesture
  key: string
  pointerId: number
  holder: Element
  startX: number
  startY: number
  /**
   * True from the press for resize and crop; drag and pan must first pass the threshold, as their
   * press may be a mere click.
   */
  active: boolean
}

interface GestureScene {
  elements: readonly DesignElement[]
  scale: number
  snap: boolean
  dispatch: Dispatch
}

/** Follows one pointer from its press to its release, as one undo step. */
export function useGesture({ elements, scale, snap, dispatch }: GestureScene) {
  const running = useRef<Running>(null)
  const [aids, setAids] = useState<Aids | null>(null)

  function begin({ pointerId, clientX, clientY, currentTarget }: ReactPointerEvent, gesture: Gesture) {
    currentTarget.setPointerCapture(pointerId)
    running.current = {
      gesture,
      key: `${gesture.kind}:${++gestureSeq}`,
      pointerId,
      holder: currentTarget,
      startX: clientX,
      startY: clientY,
      active: 'handle' in gesture,
    }
  }

  function move({ pointerId, clientX, clientY, shiftKey, altKey }: PointerEvent) {
    const run = running.current
    if (run?.pointerId !== pointerId || scale === 0) return
    const [x, y] = [clientX - run.startX, clientY - run.startY]
    // A travel of 2 by 2 is about 2.8 and does nothing yet; 3 by 0 is enough. Once set it stays,
    // so a pointer that returns to its start still moves the element back.
    run.active ||= Math.hypot(x, y) >= DRAG_THRESHOLD
    if (!run.active) return
    // Screen pixels become canvas pixels: 50 at a scale of 0.5 are 100. This division is why a
    // scale of 0 returns early.
    const step = stepGesture(run.gesture, { dx: x / scale, dy: y / scale, shiftKey, altKey }, elements, snap)
    setAids(step)
    dispatch({ ...step.action, key: run.key })
  }

  function end({ pointerId }: PointerEvent) {
    const run = running.current
    if (run?.pointerId !== pointerId) return
    // Cleared before the capture is released, because the loss of the capture calls end again; the
    // id check then prevents a second endGesture.
    running.current = null
    if (run.holder.hasPointerCapture(pointerId)) run.holder.releasePointerCapture(pointerId)
    setAids(null)
    dispatch({ type: 'endGesture' })
  }

  // Escape or Delete can remove the box or handle that holds the pointer. Then only the document hears the end.
  const always = { active: true, capture: true }
  useListener(document, 'pointermove', move, always)
  useListener(document, 'pointerup', end, always)
  useListener(document, 'pointercancel', end, always)
  useListener(document, 'lostpointercapture', end, always)

  return { aids, begin, isRunning: () => running.current !== null }
}
