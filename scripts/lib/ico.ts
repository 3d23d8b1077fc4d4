const HEADER_BYTES = 6
const ENTRY_BYTES = 16

/** A Windows icon made of PNG images. */
export function encodeIco(images: { size: number; png: Uint8Array }[]): Buffer {
  const directory = Buffer.alloc(HEADER_BYTES + ENTRY_BYTES * images.length)
  directory.writeUInt16LE(1, 2) // type: icon
  directory.writeUInt16LE(images.length, 4)

  let offset = directory.length
  for (const [index, { size, png }] of images.entries()) {
    const entry = directory.subarray(HEADER_BYTES + ENTRY_BYTES * index)
    entry.fill(size % 256, 0, 2) // width and height; 0 stands for 256
    entry.writeUInt16LE(1, 4) // colour planes
    entry.writeUInt16LE(32, 6) // bits per pixel
    entry.writeUInt32LE(png.length, 8)
    entry.writeUInt32LE(offset, 12)
    offset += png.length
  }
  return Buffer.concat([directory, ...images.map(({ png }) => png)])
}
