/*
 * Draws what lies over a slide while it is edited: a box for each element, resize handles, the
 * faint whole image and the guide lines. Rectangles come in canvas units and onScreen turns them
 * into screen pixels, so they all follow the stage's geometry. Boxes and handles only report a
 * press together with their element, and the canvas decides which gesture it starts. Ghost, safe
 * frame and guides let pointer events through, so they cannot block a press.
 */
import { type CSSProperties, memo, type MouseEvent, type PointerEvent, use, useState } from 'react'
import type { Rect } from '#core/canvas.ts'
import type { DesignElement } from '#core/decks/design.ts'
import { CANVAS_RECT, RESIZE_HANDLES, type ResizeHandle, SAFE_RECT } from '#core/decks/geometry.ts'
import { MediaUrlContext } from '#render/contexts.ts'
import type { StageGeometry } from '#render/geometry.ts'
import { cn } from '../../../ui/index.ts'
import { useListener } from '../../../utils/hooks/use-listener.ts'
import type { Aids } from './gesture.ts'

/** The place in fractions of the box, and the cursor. */
const HANDLES: Record<ResizeHandle, [x: number, y: number, cursor: string]> = {
  nw: [0, 0, 'cursor-nwse-resize'],
  n: [0.5, 0, 'cursor-ns-resize'],
  ne: [1, 0, 'cursor-nesw-resize'],
  e: [1, 0.5, 'cursor-ew-resize'],
  se: [1, 1, 'cursor-nwse-resize'],
  s: [0.5, 1, 'cursor-ns-resize'],
  sw: [0, 1, 'cursor-nesw-resize'],
  w: [0, 0.5, 'cursor-ew-resize'],
}

/**
 * With a scale of 0.5 and an offsetX of 10, a box at x 200 that is 100 wide gets left 110 and
 * width 50.
 */
function onScreen({ x, y, w, h }: Rect, { scale, offsetX, offsetY }: StageGeometry) {
  return { left: offsetX + x * scale, top: offsetY + y * scale, width: w * scale, height: h * scale }
}

/** The press would select text, and move the focus that the canvas has just been given. */
const keepFocus = (event: MouseEvent) => event.preventDefault()

interface OverElement {
  element: DesignElement
  geometry: StageGeometry
}

interface ElementBoxProps extends OverElement {
  selected: boolean
  onPress: (event: PointerEvent, element: DesignElement) => void
  onEditText: (id: string) => void
}

/**
 * The canvas renders on each move of a gesture. The memo spares the boxes at rest, but only as
 * long as element, geometry and both callbacks keep their identity.
 */
export const ElementBox = memo(({ element, geometry, selected, onPress, onEditText }: ElementBoxProps) => (
  <div
    role="presentation"
    data-design-element={element.id}
    data-selected={selected || undefined}
    style={onScreen(element.box, geometry)}
    onPointerDown={(event) => onPress(event, element)}
    onMouseDown={keepFocus}
    onDoubleClick={() => element.kind === 'text' && onEditText(element.id)}
    className={cn(
      'absolute cursor-move touch-none -outline-offset-1 outline-brand-1',
      // A new shape has the outline's own blue.
      selected ? 'inset-ring-2 inset-ring-on-solid outline-2' : 'hover:outline-1',
    )}
  />
))

function useAltHeld(): boolean {
  const [held, setHeld] = useState(false)
  // Reads the flag from whichever key is pressed or released, so the next key event corrects a
  // stale value.
  const follow = (event: KeyboardEvent) => setHeld(event.altKey)
  // The capture phase on the window hears the key even if a handler further down stops the event.
  useListener(window, 'keydown', follow, { active: true, capture: true })
  useListener(window, 'keyup', follow, { active: true, capture: true })
  // If Alt is released in another window, no keyup arrives here, and the handles would go on
  // looking as if it were held.
  useListener(window, 'blur', () => setHeld(false), { active: true })
  return held
}

interface HandlesProps {
  /** Null while not exactly one element is selected. Alt is followed all the same. */
  element: DesignElement | null
  geometry: StageGeometry
  onPress: (event: PointerEvent, element: DesignElement, handle: ResizeHandle) => void
}

export function Handles({ element, geometry, onPress }: HandlesProps) {
  // The hook must stay left of && and above the return, because hooks have to run on every render.
  // The result only changes the fill of the handles; the press reads Alt from its own event.
  const crops = useAltHeld() && element?.kind === 'image'
  if (!element) return null
  const { left, top, width, height } = onScreen(element.box, geometry)
  return RESIZE_HANDLES.map((handle) => {
    // For a box 100 by 50 on screen, the se handle sits 100 right and 50 down from its corner; the
    // negative translate then centres it on that point.
    const [x, y, cursor] = HANDLES[handle]
    return (
      <div
        key={handle}
        role="presentation"
        data-handle={handle}
        style={{ left: left + width * x, top: top + height * y }}
        onPointerDown={(event) => onPress(event, element, handle)}
        onMouseDown={keepFocus}
        className={cn(
          'absolute size-2.5 -translate-1/2 touch-none border border-brand-1 before:absolute before:-inset-1',
          crops ? 'bg-brand-1' : 'bg-on-solid',
          cursor,
        )}
      />
    )
  })
}

export function Ghost({ hash, rect, geometry }: NonNullable<Aids['ghost']> & { geometry: StageGeometry }) {
  return (
    <img
      data-ghost
      alt=""
      src={use(MediaUrlContext)(hash)}
      style={onScreen(rect, geometry)}
      className="pointer-events-none absolute max-w-none opacity-40"
    />
  )
}

/**
 * The guides are keyed by axis, so the list may hold at most one for each.
 */
export function Guides({ guides, safeFrame, geometry }: Aids & { geometry: StageGeometry }) {
  // A guide knows one coordinate only. The others come from CANVAS_RECT, so the line runs across
  // the whole canvas, and thickness then replaces the scaled width or height with one pixel.
  const line = (rect: Partial<Rect>, thickness: CSSProperties) => ({
    ...onScreen({ ...CANVAS_RECT, ...rect }, geometry),
    ...thickness,
  })
  return (
    <>
      {safeFrame && (
        <div
          data-safe-frame
          style={onScreen(SAFE_RECT, geometry)}
          className="pointer-events-none absolute border border-dashed border-brand-1/70"
        />
      )}
      {guides.map(({ axis, pos }) => (
        <div
          key={axis}
          data-guide={axis}
          style={axis === 'x' ? line({ x: pos }, { width: 1 }) : line({ y: pos }, { height: 1 })}
          className="pointer-events-none absolute bg-brand-1"
        />
      ))}
    </>
  )
}
