// Small real files for the tests and measurements of media, made on the spot.
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { crc32, deflateSync } from 'node:zlib'

/**
 * Red, green and blue, each from 0 to 255.
 */
export type Rgb = readonly [number, number, number]

export function fileIn(dir: string, name: string, content: Uint8Array | string): string {
  writeFileSync(join(dir, name), content)
  return join(dir, name)
}

/**
 * Four zero bytes at either end hold the places of the length and the checksum until both can be
 * worked out.
 */
function pngChunk(type: string, data: Buffer): Buffer {
  const chunk = Buffer.concat([Buffer.alloc(4), Buffer.from(type), data, Buffer.alloc(4)])
  // The length counts the data alone, without the type and the checksum.
  chunk.writeUInt32BE(data.length)
  // The checksum covers the type and the data, so the slice drops the four bytes at each end.
  chunk.writeUInt32BE(crc32(chunk.subarray(4, -4)), chunk.length - 4)
  return chunk
}

/** One pixel. */
export const plainPng = (color: Rgb): Buffer =>
  Buffer.concat([
    Buffer.from('89504e470d0a1a0a', 'hex'),
    pngChunk('IHDR', Buffer.from('00000001000000010802000000', 'hex')),
    pngChunk('IDAT', deflateSync(Buffer.from([0, ...color]))),
    pngChunk('IEND', Buffer.alloc(0)),
  ])

/** Mono, eight bits, 8000 samples a second. */
export function silentWav(seconds: number): Buffer {
  // One sample takes one byte, so this is also the size of the sound data.
  const samples = Math.round(seconds * 8000)
  // In unsigned eight-bit sound the middle value 0x80 is silence; zeros would be a full
  // deflection. The first 44 bytes are then overwritten by the header.
  const wav = Buffer.alloc(44 + samples, 0x80)
  wav.write('RIFF....WAVEfmt ')
  // Replaces the four dots. The size leaves out the first eight bytes of the file: 44 - 8 = 36,
  // plus the samples.
  wav.writeUInt32LE(36 + samples, 4)
  // Twenty bytes, which fill places 16 to 35 and end just before the data tag.
  wav.write('1000000001000100401f0000401f000001000800', 16, 'hex')
  wav.write('data', 36)
  wav.writeUInt32LE(samples, 40)
  return wav
}

export interface PdfPage {
  content: string
  /** The entries and the bytes of the image `/I`. */
  image?: [entries: string, data: Buffer]
  /** The entries of the font `/F`. */
  font?: string
}

/** Pages of 960 by 540 points. */
export function pdfOf(pages: readonly PdfPage[]): Buffer {
  // The length counts characters. It equals the count of bytes only because the whole file is
  // written as latin1, so the content must keep to that character set.
  const stream = (entries: string, data: string) =>
    `<< ${entries} /Length ${data.length} >>\nstream\n${data}\nendstream`
  // An object's number is its place in this list plus one. After the catalogue and the page tree
  // come four for each page: page, content, image, font. The second page therefore has 7, 8, 9 and
  // 10. A missing image still takes its place as null, or the later numbers would slip.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map((_, page) => `${3 + page * 4} 0 R`).join(' ')}] >>`,
    ...pages.flatMap(({ content, image, font = '/Subtype /Type1 /BaseFont /Helvetica' }, page) => [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 960 540] /Contents ${4 + page * 4} 0 R
          /Resources << /XObject << /I ${5 + page * 4} 0 R >> /Font << /F ${6 + page * 4} 0 R >> >> >>`,
      stream('', content),
      image ? stream(`/Subtype /Image ${image[0]}`, image[1].toString('latin1')) : 'null',
      `<< /Type /Font ${font} >>`,
    ]),
  ]
  let file = '%PDF-1.5\n'
  // Each entry of this table must be exactly 20 bytes long, which is why there is a space before
  // the line break.
  let table = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n`
  for (const [index, object] of objects.entries()) {
    // The offset is noted before the object is appended; the first is 9, the length of the header
    // line.
    table += `${String(file.length).padStart(10, '0')} 00000 n \n`
    file += `${index + 1} 0 obj\n${object}\nendobj\n`
  }
  // The table is not yet part of the file here, so the length is the offset at which the table
  // will start.
  const trailer = `trailer\n<< /Root 1 0 R /Size ${objects.length + 1} >>\nstartxref\n${file.length}\n%%EOF\n`
  return Buffer.from(file + table + trailer, 'latin1')
}

/**
 * An image is drawn in a unit square; the matrix stretches it to 960 by 540, the whole page.
 */
export const imagePage = (entries: string, data: Buffer): PdfPage => ({
  content: '960 0 0 540 0 0 cm /I Do',
  image: [entries, data],
})

/**
 * The number in the text tells the pages apart, counted from 1.
 */
export const textPages = (count: number): PdfPage[] =>
  Array.from({ length: count }, (_, page) => ({
    content: `BT /F 48 Tf 80 300 Td (Notices, page ${page + 1}) Tj ET`,
  }))
