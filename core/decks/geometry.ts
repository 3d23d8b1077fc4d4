// Boxes in canvas pixels. A gesture always passes its start box and its whole travel, so roundings never add up.
import { CANVAS_HEIGHT, CANVAS_WIDTH, type Rect } from '../canvas.ts'
import { clamp } from '../numbers.ts'

export const MIN_SIDE = 16
export const CANVAS_RECT: Readonly<Rect> = { x: 0, y: 0, w: CANVAS_WIDTH, h: CANVAS_HEIGHT }
/** The title-safe area: the canvas less 5 % on each side. */
export const SAFE_RECT: Readonly<Rect> = { x: 96, y: 54, w: 1728, h: 972 }

export const RESIZE_HANDLES = ['nw', 'n', 'ne', 'e', 'se', 's', 'sw', 'w'] as const
export type ResizeHandle = (typeof RESIZE_HANDLES)[number]

export type AlignKind = 'left' | 'centerH' | 'right' | 'top' | 'centerV' | 'bottom'

/** A box along one axis. */
export interface Span {
  start: number
  size: number
}
export type Axis = 'x' | 'y'
export type Edge = 'start' | 'end'

export const spanOf = (box: Rect, axis: Axis): Span => ({
  start: box[axis],
  size: axis === 'x' ? box.w : box.h,
})
export const endOf = ({ start, size }: Span): number => start + size

/** The edge that a handle drags along an axis, if any. */
export function draggedEdge(handle: ResizeHandle, axis: Axis): Edge | null {
  if (handle.includes(axis === 'x' ? 'w' : 'n')) return 'start'
  return handle.includes(axis === 'x' ? 'e' : 's') ? 'end' : null
}

// Adding 0 turns the -0 that rounding can give into 0.
const whole = (value: number) => Math.round(value) + 0

export function wholeBox(along: (axis: Axis) => Span): Rect {
  const [x, y] = [along('x'), along('y')]
  return { x: whole(x.start), y: whole(y.start), w: whole(x.size), h: whole(y.size) }
}

/** At least `keep` pixels stay on the canvas; the rest may stick out. */
export function clampBox(box: Rect, keep = MIN_SIDE): Rect {
  return wholeBox((axis) => {
    const size = Math.max(MIN_SIDE, spanOf(box, axis).size)
    return { start: clamp(box[axis], keep - size, spanOf(CANVAS_RECT, axis).size - keep), size }
  })
}

export const offsetBox = (box: Rect, dx: number, dy: number): Rect => ({
  ...box,
  x: box.x + dx,
  y: box.y + dy,
})

export const moveBox = (box: Rect, dx: number, dy: number): Rect => clampBox(offsetBox(box, dx, dy))

export function resizeBox(box: Rect, handle: ResizeHandle, dx: number, dy: number, keepRatio = false): Rect {
  const edges = { x: draggedEdge(handle, 'x'), y: draggedEdge(handle, 'y') }
  const dragged = (size: number, edge: Edge | null, travel: number) =>
    Math.max(MIN_SIDE, edge ? size + (edge === 'end' ? travel : -travel) : size)
  const sizes = { x: dragged(box.w, edges.x, dx), y: dragged(box.h, edges.y, dy) }

  const locked = keepRatio && box.w > 0 && box.h > 0
  if (locked) {
    const ratio = box.w / box.h
    const widthLeads = edges.x && (!edges.y || sizes.x / box.w > sizes.y / box.h)
    // A crop is kept in fractions of the box, so no side may round to 0.
    if (widthLeads) sizes.y = Math.max(1, sizes.x / ratio)
    else sizes.x = Math.max(1, sizes.y * ratio)
  }

  return wholeBox((axis) => {
    const { start, size } = spanOf(box, axis)
    const lost = size - sizes[axis]
    const shift = edges[axis] === 'start' ? lost : locked && !edges[axis] ? lost / 2 : 0
    return { start: start + shift, size: sizes[axis] }
  })
}

/** The axis, and the share of the frame's spare room that lies before the box. */
const ALIGNMENTS: Record<AlignKind, [Axis, number]> = {
  left: ['x', 0],
  centerH: ['x', 0.5],
  right: ['x', 1],
  top: ['y', 0],
  centerV: ['y', 0.5],
  bottom: ['y', 1],
}

export function alignBox(box: Rect, kind: AlignKind, frame: Rect = CANVAS_RECT): Rect {
  const [aligned, share] = ALIGNMENTS[kind]
  return wholeBox((axis) => {
    const { start, size } = spanOf(box, axis)
    return { start: axis === aligned ? frame[axis] + (spanOf(frame, axis).size - size) * share : start, size }
  })
}

export function unionBox(boxes: readonly Rect[]): Rect | null {
  if (boxes.length === 0) return null
  const x = Math.min(...boxes.map((box) => box.x))
  const y = Math.min(...boxes.map((box) => box.y))
  const right = Math.max(...boxes.map((box) => box.x + box.w))
  const bottom = Math.max(...boxes.map((box) => box.y + box.h))
  return { x, y, w: right - x, h: bottom - y }
}

/** Each selected element passes one unselected neighbour; a run of them moves as a block. */
export function reorderStep<T extends { id: string }>(
  elements: readonly T[],
  selected: ReadonlySet<string>,
  up: boolean,
): T[] {
  const moved: T[] = []
  for (const element of up ? elements.toReversed() : elements) {
    const neighbour = moved.at(-1)
    const passes = neighbour && selected.has(element.id) && !selected.has(neighbour.id)
    moved.splice(passes ? -1 : moved.length, 0, element)
  }
  return up ? moved.toReversed() : moved
}

export function reorderToEnd<T extends { id: string }>(
  elements: readonly T[],
  selected: ReadonlySet<string>,
  toFront: boolean,
): T[] {
  const chosen = elements.filter(({ id }) => selected.has(id))
  const others = elements.filter(({ id }) => !selected.has(id))
  return toFront ? [...others, ...chosen] : [...chosen, ...others]
}
