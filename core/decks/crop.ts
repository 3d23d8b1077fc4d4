// An image's box is the frame through which it is seen. Its "rect" is where the whole image lies on the canvas.
import type { Rect } from '../canvas.ts'
import type { MediaFit } from './design.ts'
import { draggedEdge, endOf, MIN_SIDE, resizeBox, type ResizeHandle, spanOf, wholeBox } from './geometry.ts'

export function imageRectInBox(box: Rect, fit: MediaFit, naturalWidth: number, naturalHeight: number): Rect {
  if (fit === 'fill' || naturalWidth <= 0 || naturalHeight <= 0) return { ...box }
  const scale = (fit === 'contain' ? Math.min : Math.max)(box.w / naturalWidth, box.h / naturalHeight)
  const [w, h] = [naturalWidth * scale, naturalHeight * scale]
  return { x: box.x + (box.w - w) / 2, y: box.y + (box.h - h) / 2, w, h }
}

export const imageRectOf = (box: Rect, crop: Rect): Rect => ({
  x: box.x + crop.x * box.w,
  y: box.y + crop.y * box.h,
  w: crop.w * box.w,
  h: crop.h * box.h,
})

export const cropOf = (box: Rect, image: Rect): Rect => ({
  x: (image.x - box.x) / box.w,
  y: (image.y - box.y) / box.h,
  w: image.w / box.w,
  h: image.h / box.h,
})

/** The frame may grow out to the image, or to where it was at the start, but no further. */
export function limitCropBox(box: Rect, startBox: Rect, image: Rect, handle: ResizeHandle): Rect {
  return wholeBox((axis) => {
    const edge = draggedEdge(handle, axis)
    const bounds = [spanOf(startBox, axis), spanOf(image, axis)]
    let [start, end] = [box[axis], endOf(spanOf(box, axis))]
    if (edge === 'start') {
      start = Math.min(Math.max(start, Math.min(...bounds.map((span) => span.start))), end - MIN_SIDE)
    }
    if (edge === 'end') end = Math.max(Math.min(end, Math.max(...bounds.map(endOf))), start + MIN_SIDE)
    return { start, size: end - start }
  })
}

export function cropBox(
  startBox: Rect,
  image: Rect,
  handle: ResizeHandle,
  dx: number,
  dy: number,
  keepRatio = false,
): Rect {
  return limitCropBox(resizeBox(startBox, handle, dx, dy, keepRatio), startBox, image, handle)
}

/** The image slides freely under its frame. */
export { offsetBox as panImage } from './geometry.ts'
