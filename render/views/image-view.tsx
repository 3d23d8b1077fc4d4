import { useContext, useState } from 'react'
import { MediaUrlContext } from '../contexts.ts'
import type { ImageElement } from '../elements.ts'
import { placement, relativeBoxStyle } from './styles.ts'

export function ImageElementView({ el }: { el: ImageElement }) {
  const src = useContext(MediaUrlContext)(el.hash)
  const [failedSrc, setFailedSrc] = useState('')
  if (!src) return null

  const marks = { 'data-element': 'image', 'data-element-id': el.id }
  const image = { src, draggable: false, onError: () => setFailedSrc(src), onLoad: () => setFailedSrc('') }
  // The browser would frame the screen and put its broken-image sign in the corner.
  const visibility = src === failedSrc ? 'hidden' : undefined
  return el.crop ? (
    <div {...marks} style={{ ...placement(el), overflow: 'hidden' }}>
      <img {...image} alt="" style={{ ...relativeBoxStyle(el.crop, 1), visibility }} />
    </div>
  ) : (
    <img
      {...marks}
      {...image}
      alt=""
      style={{ ...placement(el), objectFit: el.fit, objectPosition: el.position, visibility }}
    />
  )
}
