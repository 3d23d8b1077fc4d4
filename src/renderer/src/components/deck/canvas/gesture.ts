import type { Rect } from '#core/canvas.ts'
import { cropBox, cropOf, limitCropBox, panImage } from '#core/decks/crop.ts'
import type { DesignElement, DesignElementOf } from '#core/decks/design.ts'
import { moveBox, offsetBox, resizeBox, type ResizeHandle, unionBox } from '#core/decks/geometry.ts'
import { type SnapGuide, snapMove, type Snapped, snapResize } from '#core/decks/snap.ts'
import type { EditorAction } from '../editor-action.ts'

/** Each holds its elements as they were at the press. `image` is where the whole image lay on the canvas. */
export type Gesture =
  | { kind: 'drag'; moved: readonly DesignElement[] }
  | { kind: 'resize'; element: DesignElement; handle: ResizeHandle }
  | { kind: 'crop'; element: DesignElementOf<'image'>; handle: ResizeHandle; image: Rect }
  | { kind: 'pan'; element: DesignElementOf<'image'>; image: Rect }

/** From the press, in canvas pixels. */
export interface Travel {
  dx: number
  dy: number
  shiftKey: boolean
  altKey: boolean
}

/** What the canvas draws to help while a gesture runs. */
export interface Aids {
  guides: readonly SnapGuide[]
  safeFrame: boolean
  /** The whole image, faintly. */
  ghost?: { hash: string; rect: Rect }
}

export interface GestureStep extends Aids {
  action: Extract<EditorAction, { type: 'setBoxes' | 'setCrop' }>
}

const unsnapped = (box: Rect): Snapped => ({ box, guides: [] })

export function stepGesture(
  gesture: Gesture,
  { dx, dy, shiftKey, altKey }: Travel,
  elements: readonly DesignElement[],
  snap: boolean,
): GestureStep {
  const own = gesture.kind === 'drag' ? gesture.moved : [gesture.element]
  const others = elements.filter(({ id }) => !own.some((element) => element.id === id)).map(({ box }) => box)
  const framed = ({ id, hash }: DesignElementOf<'image'>, box: Rect, rect: Rect) => ({
    action: { type: 'setCrop', id, box, crop: cropOf(box, rect) } as const,
    ghost: { hash, rect },
  })

  switch (gesture.kind) {
    case 'drag': {
      const group = unionBox(own.map(({ box }) => box))!
      const sideways = Math.abs(dx) > Math.abs(dy)
      const moved = moveBox(group, shiftKey && !sideways ? 0 : dx, shiftKey && sideways ? 0 : dy)
      const { box: to, guides } = snap && !altKey ? snapMove(moved, others) : unsnapped(moved)
      const boxes = new Map(own.map(({ id, box }) => [id, offsetBox(box, to.x - group.x, to.y - group.y)]))
      return { action: { type: 'setBoxes', boxes }, guides, safeFrame: snap }
    }
    case 'resize': {
      const { element, handle } = gesture
      // A crop is kept in fractions of the box, so another ratio would stretch the image.
      const keepRatio = shiftKey || (element.kind === 'image' && !!element.crop)
      const resized = resizeBox(element.box, handle, dx, dy, keepRatio)
      const { box, guides } =
        snap && !altKey && !keepRatio ? snapResize(resized, handle, others) : unsnapped(resized)
      return { action: { type: 'setBoxes', boxes: new Map([[element.id, box]]) }, guides, safeFrame: snap }
    }
    case 'crop': {
      const { element, handle, image } = gesture
      const cropped = cropBox(element.box, image, handle, dx, dy, shiftKey)
      // Alt began the crop, so here it does not turn snapping off.
      const { box, guides } = snap && !shiftKey ? snapResize(cropped, handle, others) : unsnapped(cropped)
      return {
        ...framed(element, limitCropBox(box, element.box, image, handle), image),
        guides,
        safeFrame: snap,
      }
    }
    case 'pan': {
      const { element, image } = gesture
      return { ...framed(element, element.box, panImage(image, dx, dy)), guides: [], safeFrame: false }
    }
  }
}
