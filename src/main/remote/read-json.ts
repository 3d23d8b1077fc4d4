import type { IncomingMessage } from 'node:http'
import { type Exchange, sendError } from './exchange.ts'
import { isJsonContentType } from './guards.ts'

export const MAX_BODY_BYTES = 65_536

function readBody(request: IncomingMessage): Promise<Buffer | 'too-large' | 'gone'> {
  return new Promise((resolve) => {
    const chunks: Buffer[] = []
    let size = 0
    request.on('data', (chunk: Buffer) => {
      size += chunk.length
      if (size > MAX_BODY_BYTES) resolve('too-large')
      else chunks.push(chunk)
    })
    request.once('end', () => resolve(Buffer.concat(chunks)))
    request.once('close', () => resolve('gone'))
  })
}

/** Null when the request has been refused, or its client has left. */
export async function readJson({ request, response }: Exchange): Promise<{ body: unknown } | null> {
  if (!isJsonContentType(request.headers['content-type'])) {
    sendError(response, 'json_required')
    return null
  }
  const bytes =
    Number(request.headers['content-length']) > MAX_BODY_BYTES ? 'too-large' : await readBody(request)
  if (bytes === 'gone') return null
  if (bytes === 'too-large') {
    // The connection ends with the answer, and the rest of the body with it.
    response.setHeader('Connection', 'close')
    sendError(response, 'too_large')
    return null
  }
  try {
    return { body: bytes.length > 0 ? JSON.parse(bytes.toString()) : {} }
  } catch {
    // The parser's error quotes the body, PIN included: it must not reach the log.
    sendError(response, 'invalid_json')
    return null
  }
}
