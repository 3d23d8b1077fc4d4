// Decodes screencast frames: PNGs of eight bits a channel, RGBA or, when nothing is transparent, RGB.
import { parentPort } from 'node:worker_threads'
import { inflateSync } from 'node:zlib'

export interface Bitmap {
  width: number
  height: number
  /** BGRA with premultiplied alpha. */
  pixels: Uint8Array<ArrayBuffer>
}

const FILTER_UP = 2
const COLOR_TYPE_RGBA = 6

function imageData(png: Buffer): Buffer {
  const parts = []
  for (let at = 8; at < png.length; at += png.readUInt32BE(at) + 12) {
    if (png.toString('latin1', at + 4, at + 8) === 'IDAT')
      parts.push(png.subarray(at + 8, at + 8 + png.readUInt32BE(at)))
  }
  return inflateSync(Buffer.concat(parts), { chunkSize: 1 << 20 })
}

function decode(png: Buffer): Bitmap {
  const width = png.readUInt32BE(16)
  const height = png.readUInt32BE(20)
  const hasAlpha = png[25] === COLOR_TYPE_RGBA
  const data = imageData(png)
  const pixels = new Uint8Array(width * height * 4)
  // Straight RGBA of the row in hand, to which each row of the file adds its differences.
  const row = new Uint8Array(width * 4)

  for (let at = 0, out = 0; at < data.length;) {
    if (data[at++] !== FILTER_UP)
      throw new Error('This browser filters its screencast frames in an unknown way')
    for (let x = 0; x < row.length; x += 4, out += 4) {
      const red = (row[x]! += data[at++]!) & 255
      const green = (row[x + 1]! += data[at++]!) & 255
      const blue = (row[x + 2]! += data[at++]!) & 255
      const alpha = hasAlpha ? (row[x + 3]! += data[at++]!) & 255 : 255
      pixels[out] = (blue * alpha + 127) / 255
      pixels[out + 1] = (green * alpha + 127) / 255
      pixels[out + 2] = (red * alpha + 127) / 255
      pixels[out + 3] = alpha
    }
  }
  return { width, height, pixels }
}

parentPort?.on('message', (frame: string) => {
  const bitmap = decode(Buffer.from(frame, 'base64'))
  parentPort?.postMessage(bitmap, [bitmap.pixels.buffer])
})
