/*
 * Pulls a box that is being moved or resized onto nearby lines of the canvas, the other boxes and
 * the safe area, and reports the lines it met as guides. The axes are searched separately by
 * nearest, which gives the smallest shift within the threshold, or null. The shift then goes to
 * the position in a move and to the dragged edge in a resize.
 */
import type { Rect } from '../canvas.ts'
import {
  type Axis,
  CANVAS_RECT,
  draggedEdge,
  type Edge,
  endOf,
  MIN_SIDE,
  type ResizeHandle,
  SAFE_RECT,
  type Span,
  spanOf,
  wholeBox,
} from './geometry.ts'

const SNAP_THRESHOLD = 10
const AXES = ['x', 'y'] as const

/** A line across the canvas: on the axis "x" a vertical one. */
export interface SnapGuide {
  axis: Axis
  pos: number
}

export interface Snapped {
  box: Rect
  guides: SnapGuide[]
}

/**
 * The shift is signed: added to the box's point, it lands on the target.
 */
interface Candidate {
  target: number
  shift: number
}
type Candidates = Record<Axis, Candidate | null>

const edgeOf = (span: Span, edge: Edge) => (edge === 'start' ? span.start : endOf(span))
const pointsOf = (span: Span) => [span.start, span.start + span.size / 2, endOf(span)]

/** Of equally near candidates the first wins, and the safe margin comes last. */
function nearest(
  box: Rect,
  axis: Axis,
  moving: Edge | 'whole',
  others: readonly Rect[],
  threshold: number,
): Candidate | null {
  const span = spanOf(box, axis)
  const targets = [CANVAS_RECT, ...others].flatMap((other) => pointsOf(spanOf(other, axis)))
  let best: Candidate | null = null
  const offer = (point: number, target: number) => {
    const distance = Math.abs(target - point)
    // The first candidate may lie exactly at the threshold, but a later one must be strictly
    // nearer. The order of the offers therefore settles ties.
    if (best ? distance < Math.abs(best.shift) : distance <= threshold)
      best = { target, shift: target - point }
  }
  for (const point of moving === 'whole' ? pointsOf(span) : [edgeOf(span, moving)]) {
    for (const target of targets) offer(point, target)
  }
  // The margin is met like by like: a left edge snaps to the left margin, not to the right one.
  for (const edge of moving === 'whole' ? (['start', 'end'] as const) : [moving]) {
    offer(edgeOf(span, edge), edgeOf(spanOf(SAFE_RECT, axis), edge))
  }
  return best
}

const guidesOf = (found: Candidates): SnapGuide[] =>
  AXES.flatMap((axis) => (found[axis] ? [{ axis, pos: found[axis].target }] : []))

export function snapMove(box: Rect, others: readonly Rect[], threshold = SNAP_THRESHOLD): Snapped {
  const find = (axis: Axis) => nearest(box, axis, 'whole', others, threshold)
  const found = { x: find('x'), y: find('y') }
  return {
    box: wholeBox((axis) => ({ ...spanOf(box, axis), start: box[axis] + (found[axis]?.shift ?? 0) })),
    guides: guidesOf(found),
  }
}

/** Only the dragged edges snap, and none does if that would make the box too small. */
export function snapResize(
  box: Rect,
  handle: ResizeHandle,
  others: readonly Rect[],
  threshold = SNAP_THRESHOLD,
): Snapped {
  const find = (axis: Axis) => {
    const edge = draggedEdge(handle, axis)
    // An edge that the handle leaves alone gives null, so dragging "n" cannot shift x.
    return edge && nearest(box, axis, edge, others, threshold)
  }
  const found = { x: find('x'), y: find('y') }
  const snapped = (axis: Axis): Span => {
    const { start, size } = spanOf(box, axis)
    const shift = found[axis]?.shift ?? 0
    // Moving the start takes the shift out of the size, which holds the far edge still: y 50 and
    // height 300, shifted by 4, become 54 and 296.
    return draggedEdge(handle, axis) === 'start'
      ? { start: start + shift, size: size - shift }
      : { start, size: size + shift }
  }
  // One axis that gets too small cancels the snap on both, and the box goes back as it came,
  // without rounding.
  if (AXES.some((axis) => snapped(axis).size < MIN_SIDE)) return { box, guides: [] }
  return { box: wholeBox(snapped), guides: guidesOf(found) }
}
