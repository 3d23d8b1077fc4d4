/*
 * Draws a rectangle or an ellipse as one styled box. Its border lies inside the given size,
 * because `placement` sets `border-box`.
 */
import type { ShapeElement } from '../elements.ts'
import { placement } from './styles.ts'

export function ShapeElementView({ el }: { el: ShapeElement }) {
  const { stroke } = el
  return (
    <div
      data-element="shape"
      style={{
        ...placement(el),
        background: el.fill,
        borderRadius: el.shape === 'ellipse' ? '50%' : (el.radius ?? 0),
        border: stroke && `${stroke.width}px solid ${stroke.color}`,
      }}
    />
  )
}
