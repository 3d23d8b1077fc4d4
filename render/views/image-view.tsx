import { useContext, useState } from 'react'
import { MediaUrlContext } from '../contexts.ts'
import type { ImageElement, StageMode } from '../elements.ts'
import { FaultMark } from './media-fault.tsx'
import { placement, relativeBoxStyle } from './styles.ts'

export function ImageElementView({ el, mode }: { el: ImageElement; mode: StageMode }) {
  const src = useContext(MediaUrlContext)(el.hash)
  const [failedSrc, setFailedSrc] = useState('')
  const [wholeSrc, setWholeSrc] = useState('')
  if (!src) return null

  const marks = { 'data-element': 'image', 'data-element-id': el.id }
  // A half-loaded photograph is decoded anew for every frame: a grid of them would hold up the operator's window.
  const patient = mode === 'thumbnail'
  const image = {
    src,
    draggable: false,
    decoding: patient ? ('async' as const) : undefined,
    ref(img: HTMLImageElement | null) {
      if (patient && img?.complete) setWholeSrc(src)
    },
    onError: () => setFailedSrc(src),
    onLoad() {
      setFailedSrc('')
      setWholeSrc(src)
    },
  }
  // For a failed one the browser would frame the screen and put its broken-image sign in the corner.
  const visibility = src === failedSrc || (patient && src !== wholeSrc) ? 'hidden' : undefined
  const picture = el.crop ? (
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
  return (
    <>
      {picture}
      {src === failedSrc && <FaultMark el={el} kind="image" />}
    </>
  )
}
