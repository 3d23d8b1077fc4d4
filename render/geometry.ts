/*
 * Fits the canvas into a host by the smaller side ratio and centres it; a mask in canvas units
 * goes through the same fit to become a CSS clip path.
 */
import { CANVAS_HEIGHT, CANVAS_WIDTH, type Rect } from '#core/canvas.ts'

/** How the canvas sits in a host, in the host's pixels. */
export interface StageGeometry {
  scale: number
  offsetX: number
  offsetY: number
}

export function stageGeometry(width: number, height: number): StageGeometry {
  // A host without an area gets scale 0, which `ScaledCanvas` draws as nothing.
  if (width <= 0 || height <= 0) return { scale: 0, offsetX: 0, offsetY: 0 }
  const scale = Math.min(width / CANVAS_WIDTH, height / CANVAS_HEIGHT)
  return { scale, offsetX: (width - CANVAS_WIDTH * scale) / 2, offsetY: (height - CANVAS_HEIGHT * scale) / 2 }
}

export function maskClipPath(
  mask: Rect | null | undefined,
  width: number,
  height: number,
): string | undefined {
  if (!mask) return undefined
  const { scale, offsetX, offsetY } = stageGeometry(width, height)
  const left = offsetX + mask.x * scale
  const top = offsetY + mask.y * scale
  // In CSS order: top, right, bottom, left.
  const insets = [top, width - left - mask.w * scale, height - top - mask.h * scale, left]
  return `inset(${insets.map((inset) => `${Math.max(0, inset).toFixed(2)}px`).join(' ')})`
}
