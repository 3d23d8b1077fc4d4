import type { ServerResponse } from 'node:http'
import { pipeline } from 'node:stream/promises'
import { setImmediate as nextTurn } from 'node:timers/promises'
import { fileResponse } from '../media/file-response.ts'
import { type Exchange, JSON_TYPE, sendEmpty } from './exchange.ts'

/** As fast as the client reads. A source that fails cuts the connection, so that half a body never passes for one. */
async function sendStream(
  response: ServerResponse,
  source: AsyncIterable<Uint8Array | string>,
): Promise<void> {
  try {
    await pipeline(source, response)
  } catch (error) {
    // Players drop their request at every seek.
    if ((error as NodeJS.ErrnoException).code !== 'ERR_STREAM_PREMATURE_CLOSE') throw error
  }
}

export async function sendFile({ request, response }: Exchange, file: string, cache: string): Promise<void> {
  const method = request.method === 'HEAD' ? 'HEAD' : 'GET'
  const { status, headers, body } = await fileResponse(file, method, request.headers.range ?? null)
  if (status === 404) return sendEmpty(response, 404)
  if (response.destroyed) return
  if (status !== 416) response.setHeader('Cache-Control', cache)
  response.writeHead(status, Object.fromEntries(headers))
  if (body) await sendStream(response, body)
  else response.end()
}

/** One JSON list. The show gets its turn after every slice. */
export function sendList(response: ServerResponse, slices: Iterable<readonly unknown[]>): Promise<void> {
  async function* pieces() {
    let separator = ''
    yield '['
    for (const slice of slices) {
      if (slice.length === 0) continue
      yield separator + JSON.stringify(slice).slice(1, -1)
      separator = ','
      await nextTurn()
    }
    yield ']'
  }
  response.setHeader('Content-Type', JSON_TYPE)
  return sendStream(response, pieces())
}
