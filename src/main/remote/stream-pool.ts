import type { RemoteDeviceScope } from '#core/remote/server.ts'
import { EventStream } from './event-stream.ts'
import { type Exchange, sendError } from './exchange.ts'

export const MAX_SSE_CLIENTS = 50
export const MAX_SSE_PER_DEVICE = 3
export const MAX_SSE_PER_OUTPUT = 8

/** A paired device, or the output that a browser source shows. */
export interface StreamOwner {
  id: string
  scope: RemoteDeviceScope | 'output'
}

type OwnerTest = (owner: StreamOwner) => boolean

export const isDevice: OwnerTest = ({ scope }) => scope !== 'output'

/** Every open event stream, in the order of opening. */
export class StreamPool {
  readonly #owners = new Map<EventStream, StreamOwner>()

  /** An owner at its limit loses its oldest stream. Null when the request was refused. */
  open({ request, response }: Exchange, owner: StreamOwner): EventStream | null {
    const held = this.of(({ id, scope }) => id === owner.id && scope === owner.scope)
    const limit = isDevice(owner) ? MAX_SSE_PER_DEVICE : MAX_SSE_PER_OUTPUT
    if (held[0] && held.length >= limit) this.#end(held[0])
    if (this.#owners.size >= MAX_SSE_CLIENTS) {
      sendError(response, 'too_many_clients')
      return null
    }
    const stream = new EventStream(response)
    this.#owners.set(stream, owner)
    // Of the socket: a response that is queued behind another on its connection is told nothing.
    request.socket.once('close', () => this.#owners.delete(stream))
    return stream
  }

  of(test: OwnerTest = () => true): EventStream[] {
    return [...this.#owners].filter(([, owner]) => test(owner)).map(([stream]) => stream)
  }

  end(test?: OwnerTest): void {
    for (const stream of this.of(test)) this.#end(stream)
  }

  #end(stream: EventStream): void {
    this.#owners.delete(stream)
    stream.destroy()
  }
}
