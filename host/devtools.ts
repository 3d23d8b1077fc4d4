import { EventEmitter } from 'node:events'
import type { Readable, Writable } from 'node:stream'
import type { CDPSession } from 'playwright'
import { ignore } from './contract.ts'

/** Playwright lends only its types of the protocol. A session ends with the event "close". */
export type Session = Pick<CDPSession, 'send' | 'on' | 'off'>

interface Message {
  id?: number
  sessionId?: string
  method?: string
  params?: { sessionId?: string }
  result?: unknown
  error?: { message: string }
}

interface Channel {
  events: EventEmitter
  /** No `Map`, whose outgrown tables would keep the answered calls alive until a full collection. */
  calls: Record<number, (answer: Message) => void>
}

const BROWSER = ''
const CLOSED = { error: { message: 'the session is closed' } }

/** The DevTools protocol over a pipe: JSON messages, each ended by a NUL byte. */
export class DevToolsPipe {
  readonly #channels = new Map<string, Channel>()
  readonly #output: Writable
  #lastId = 0
  readonly browser = this.session(BROWSER)

  constructor(input: Readable, output: Writable) {
    this.#output = output.on('error', ignore)
    let unfinished = ''
    input.setEncoding('utf8').on('error', ignore)
    input.on('data', (chunk: string) => {
      const texts = chunk.split('\0')
      texts[0] = unfinished + texts[0]
      unfinished = texts.pop() ?? ''
      // Each in a turn of its own: what waits for an answer runs before the next message is handled.
      for (const text of texts) setImmediate(() => this.#receive(JSON.parse(text) as Message))
    })
  }

  session(sessionId: string): Session {
    const channel: Channel = { events: new EventEmitter(), calls: {} }
    this.#channels.set(sessionId, channel)
    const send = (method: string, params?: object) =>
      new Promise((resolve, reject) => {
        const settle = ({ result, error }: Message) =>
          error ? reject(new Error(`${method}: ${error.message}`)) : resolve(result)
        if (!this.#channels.has(sessionId)) return settle(CLOSED)
        const id = ++this.#lastId
        channel.calls[id] = settle
        this.#output.write(`${JSON.stringify({ id, method, params, sessionId: sessionId || undefined })}\0`)
      })
    return Object.assign(channel.events, { send }) as unknown as Session
  }

  closeAll(): void {
    for (const sessionId of this.#channels.keys()) this.#close(sessionId)
  }

  #close(sessionId: string): void {
    const channel = this.#channels.get(sessionId)
    this.#channels.delete(sessionId)
    for (const settle of Object.values(channel?.calls ?? {})) settle(CLOSED)
    channel?.events.emit('close')
  }

  #receive(message: Message): void {
    const { id = 0, sessionId = BROWSER, method, params } = message
    const channel = this.#channels.get(sessionId)
    if (method === 'Target.detachedFromTarget' && params?.sessionId) return this.#close(params.sessionId)
    if (method) return void channel?.events.emit(method, params)
    channel?.calls[id]?.(message)
    delete channel?.calls[id]
  }
}
