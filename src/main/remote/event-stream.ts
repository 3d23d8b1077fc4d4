import type { ServerResponse } from 'node:http'

/** Serialised once, for however many streams. */
export interface StreamEvent {
  name: 'state' | 'items'
  frame: Buffer
  /** The part of the frame that is the data. */
  json: Buffer
}

export function streamEvent(name: StreamEvent['name'], data: unknown): StreamEvent {
  const head = `event: ${name}\ndata: `
  const frame = Buffer.from(`${head}${JSON.stringify(data)}\n\n`)
  return { name, frame, json: frame.subarray(head.length, -2) }
}

export const STREAM_HEADERS = { 'Content-Type': 'text/event-stream; charset=utf-8', Connection: 'keep-alive' }

/**
 * Every event replaces the last of its name, so a client that has stopped reading is owed only the newest of each.
 * Writing on would never fail: Node would keep all of it in memory.
 */
export class EventStream {
  readonly #response: ServerResponse
  readonly #owed = new Map<string, Buffer>()
  #stalled = false

  constructor(response: ServerResponse) {
    this.#response = response
    response.writeHead(200, STREAM_HEADERS).flushHeaders()
    response.on('drain', () => {
      const frames = [...this.#owed.values()]
      this.#owed.clear()
      this.#stalled = false
      for (const frame of frames) this.#write(frame)
    })
  }

  send({ name, frame }: StreamEvent): void {
    if (this.#stalled) this.#owed.set(name, frame)
    else this.#write(frame)
  }

  ping(): void {
    if (!this.#stalled) this.#write(': ping\n\n')
  }

  /** `end()` would wait for a stalled client for ever. */
  destroy(): void {
    this.#response.req.socket.destroy()
  }

  #write(frame: Buffer | string): void {
    this.#stalled = !this.#response.write(frame)
  }
}
