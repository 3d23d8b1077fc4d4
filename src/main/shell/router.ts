import type { RequestChannel, Requests } from '#bridge/channels.ts'
import { isTrustedRendererUrl, type RendererLocation } from '../security/trust.ts'

type Answer<C extends RequestChannel> = ReturnType<Requests[C]>

/** The arguments come from a page: every handler parses them itself. */
export type Handle = <C extends RequestChannel>(
  channel: C,
  handler: (...args: unknown[]) => Answer<C> | Promise<Answer<C>>,
) => void

export interface IpcTrust {
  /** Asked at every request: the operator window may have been closed and opened again. */
  senders: () => ({ id: number; isDestroyed(): boolean } | undefined)[]
  location: RendererLocation
}

export interface RequestEvent {
  sender: { id: number }
  senderFrame: { url: string; parent: unknown } | null
}

const quitting = () => new Error('The application is quitting')

/** The one way from a page into the main process. */
export class RequestRouter {
  readonly #handlers = new Map<RequestChannel, (...args: unknown[]) => unknown>()
  readonly #unanswered = new Set<(error: Error) => void>()
  #trust: IpcTrust | undefined
  #closed = false

  /** Until this is called, every request is refused. */
  configureIpcTrust(trust: IpcTrust): void {
    this.#trust = trust
  }

  readonly handle: Handle = (channel, handler) => {
    if (this.#handlers.has(channel)) throw new Error(`"${channel}" already has a handler`)
    this.#handlers.set(channel, handler)
  }

  async answer(channel: RequestChannel, event: RequestEvent, args: unknown[]): Promise<unknown> {
    if (!this.#validateSender(event)) {
      console.warn(`[ipc] rejected "${channel}" from untrusted sender`, event.senderFrame?.url ?? '')
      throw new Error('IPC sender rejected')
    }
    const handler = this.#handlers.get(channel)
    if (!handler) throw new Error(`"${channel}" has no handler`)
    if (this.#closed) throw quitting()
    // Installing an update is what closes the router, and it has its answer only afterwards.
    if (channel === 'updater-install') return handler(...args)

    const refusal = Promise.withResolvers<never>()
    this.#unanswered.add(refusal.reject)
    try {
      return await Promise.race([handler(...args), refusal.promise])
    } finally {
      this.#unanswered.delete(refusal.reject)
    }
  }

  /** Refuses every later request and those that still wait, so that none is left hanging when the program quits. */
  close(): void {
    this.#closed = true
    for (const refuse of this.#unanswered) refuse(quitting())
  }

  /** Only the top frame of the operator window, showing one of our own pages. */
  #validateSender({ sender, senderFrame }: RequestEvent): boolean {
    if (!this.#trust || !senderFrame || senderFrame.parent) return false
    const known = this.#trust
      .senders()
      .some((contents) => contents && !contents.isDestroyed() && contents.id === sender.id)
    return known && isTrustedRendererUrl(senderFrame.url, this.#trust.location)
  }
}
