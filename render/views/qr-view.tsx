/*
 * Turns a value into a QR picture in an effect and draws it as a centred square in the element's
 * box. Until the picture is ready, or if the first one cannot be made, the box stays empty.
 */
import { toDataURL } from 'qrcode'
import { useEffect, useState } from 'react'
import type { QrElement } from '../elements.ts'
import { CENTERED, placement } from './styles.ts'

export function QrElementView({ el }: { el: QrElement }) {
  const { value, fg, bg } = el
  // The shorter side, so that the code stays square and inside its box.
  const side = Math.min(el.box.w, el.box.h)
  const [src, setSrc] = useState('')

  useEffect(() => {
    // Pictures may be finished out of order; one made for an earlier value or colour is dropped.
    let wanted = true
    // A few pixels for each module, scaled up when drawn: a new size needs no new picture.
    void toDataURL(value, { margin: 1, color: { dark: fg, light: bg } })
      .catch(() => '')
      .then((url) => wanted && setSrc(url))
    return () => {
      wanted = false
    }
  }, [value, fg, bg])

  return (
    <div data-element="qr" style={{ ...placement(el), ...CENTERED }}>
      {src && (
        <img
          src={src}
          alt=""
          draggable={false}
          style={{ width: side, height: side, imageRendering: 'pixelated' }}
        />
      )}
    </div>
  )
}
