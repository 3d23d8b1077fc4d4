/*
 * Turns a stored file into a response, whole or in part, with the headers that a media player
 * needs to seek. Size and range are settled first and decide status and headers. The body then
 * reads chunk by chunk as the receiver asks for more, and opens the file anew for each chunk.
 */
import { open } from 'node:fs/promises'
import { fileSize } from '../support/file-size.ts'
import { parseRange, type ByteRange } from './byte-range.ts'
import { contentTypeFor } from './content-type.ts'

const CHUNK_BYTES = 512 * 1024

export const textResponse = (status: number, text: string): Response =>
  new Response(text, { status, headers: { 'Content-Type': 'text/plain; charset=utf-8' } })

export const notFound = (): Response => textResponse(404, 'Not found')

async function readChunk(path: string, position: number, length: number): Promise<Uint8Array> {
  const file = await open(path)
  try {
    const { buffer, bytesRead } = await file.read(new Uint8Array(length), 0, length, position)
    // Without this, a file that was cut short would never move the position on, and the stream
    // would not end.
    if (bytesRead === 0) throw new Error('The file ended early')
    return buffer.subarray(0, bytesRead)
  } finally {
    await file.close()
  }
}

/**
 * The file is open only while a chunk is read. A player drops its request at every seek, not always saying so, and a
 * paused one keeps it for hours: neither may leak a descriptor or keep Windows from deleting the file.
 */
function streamOf(path: string, { start, end }: ByteRange): ReadableStream<Uint8Array> {
  let position = start
  return new ReadableStream<Uint8Array>(
    {
      async pull(controller) {
        // Both ends count, hence the 1: at position 2 with end 4, three bytes are left.
        const chunk = await readChunk(path, position, Math.min(CHUNK_BYTES, end - position + 1))
        // Moves by what was really read, so a short read is made up for by the next one.
        position += chunk.length
        controller.enqueue(chunk)
        // Closed along with the last chunk, so no further read is tried behind the end.
        if (position > end) controller.close()
      },
    },
    { highWaterMark: 0 },
  )
}

export async function fileResponse(
  file: string,
  method: 'GET' | 'HEAD',
  rangeHeader: string | null,
): Promise<Response> {
  // Asked anew for each request, so a file that has been removed is answered 404.
  const size = await fileSize(file)
  if (size === null) return notFound()
  const range = parseRange(rangeHeader, size)
  if (range === 'invalid')
    return new Response(null, { status: 416, headers: { 'Content-Range': `bytes */${size}` } })

  // For an empty file the end is -1, which gives a length of -1 - 0 + 1 = 0.
  const span = range ?? { start: 0, end: size - 1 }
  const headers = new Headers({
    'Content-Type': contentTypeFor(file),
    'Accept-Ranges': 'bytes',
    'Content-Length': String(span.end - span.start + 1),
  })
  if (range) headers.set('Content-Range', `bytes ${range.start}-${range.end}/${size}`)
  // An empty file gets no stream, because its first read would find nothing and fail. HEAD keeps
  // the status and headers of the matching GET.
  const body = method === 'HEAD' || size === 0 ? null : streamOf(file, span)
  return new Response(body, { status: range ? 206 : 200, headers })
}
