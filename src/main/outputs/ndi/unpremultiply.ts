/** The straight colour value at `alpha * 256 + premultiplied value`. */
const UNPREMULTIPLY = new Uint8Array(256 * 256)
for (let alpha = 1; alpha < 255; alpha++) {
  const factor = 255 / alpha
  for (let value = 0; value < 256; value++) {
    UNPREMULTIPLY[alpha * 256 + value] = Math.min(255, Math.round(value * factor))
  }
}

/** Many short loops are compiled better than one long one: about a third faster. */
const BLOCK_PIXELS = 16_384

/** Pages paint premultiplied alpha, NDI carries straight alpha. Converts in place. */
export function unpremultiplyBgra<Frame extends Uint8Array>(frame: Frame): Frame {
  if (frame.byteOffset % 4 === 0 && frame.length % 4 === 0) {
    const pixels = new Int32Array(frame.buffer, frame.byteOffset, frame.length / 4)
    for (let start = 0; start < pixels.length; start += BLOCK_PIXELS) {
      unpremultiplyWords(pixels, start, Math.min(pixels.length, start + BLOCK_PIXELS))
    }
  } else {
    unpremultiplyBytes(frame)
  }
  return frame
}

function unpremultiplyWords(pixels: Int32Array, start: number, end: number): void {
  for (let index = start; index < end; index++) {
    const pixel = pixels[index]!
    const row = (pixel >>> 16) & 0xff00
    if (row === 0 || row === 0xff00) continue
    pixels[index] =
      (row << 16) |
      (UNPREMULTIPLY[row | ((pixel >>> 16) & 0xff)]! << 16) |
      (UNPREMULTIPLY[row | ((pixel >>> 8) & 0xff)]! << 8) |
      UNPREMULTIPLY[row | (pixel & 0xff)]!
  }
}

function unpremultiplyBytes(frame: Uint8Array): void {
  for (let at = 0; at + 3 < frame.length; at += 4) {
    const alpha = frame[at + 3]!
    if (alpha === 0 || alpha === 255) continue
    for (let byte = at; byte < at + 3; byte++) frame[byte] = UNPREMULTIPLY[alpha * 256 + frame[byte]!]!
  }
}
