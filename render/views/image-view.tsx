import { useContext } from 'react'
import { MediaUrlContext } from '../contexts.ts'
import type { ImageElement } from '../elements.ts'
import { placement, relativeBoxStyle } from './styles.ts'

export function ImageElementView({ el }: { el: ImageElement }) {
  const src = useContext(MediaUrlContext)(el.hash)
  if (!src) return null
  const marks = { 'data-element': 'image', 'data-element-id': el.id }
  return el.crop ? (
    <div {...marks} style={{ ...placement(el), overflow: 'hidden' }}>
      <img src={src} alt="" draggable={false} style={relativeBoxStyle(el.crop, 1)} />
    </div>
  ) : (
    <img
      {...marks}
      src={src}
      alt=""
      draggable={false}
      style={{ ...placement(el), objectFit: el.fit, objectPosition: el.position }}
    />
  )
}
