// Decodes screencast frames: PNGs of eight bits a channel, RGBA or, when nothing is transparent, RGB.
import { parentPort } from 'node:worker_threads'
import { inflateSync } from 'node:zlib'

export interface Bitmap {
  width: number
  height: number
  /** BGRA. The alpha is premultiplied: against the rules of PNG, it already is in the frames. */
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
  // Each row of the file holds its differences from the row above.
  const row = new Uint8Array(width * 4)

  for (let y = 0, at = 0; y < height; y++) {
    if (data[at++] !== FILTER_UP)
      throw new Error('This browser filters its screencast frames in an unknown way')
    for (let x = 0; x < row.length; x += 4) {
      row[x + 2]! += data[at++]!
      row[x + 1]! += data[at++]!
      row[x]! += data[at++]!
      row[x + 3] = hasAlpha ? row[x + 3]! + data[at++]! : 255
    }
    pixels.set(row, y * row.length)
  }
  return { width, height, pixels }
}

parentPort?.on('message', (frame: string) => {
  const bitmap = decode(Buffer.from(frame, 'base64'))
  parentPort?.postMessage(bitmap, [bitmap.pixels.buffer])
})
