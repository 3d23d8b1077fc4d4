import { createSocket, type Socket } from 'node:dgram'
import { once } from 'node:events'
import { MINUTE_MS } from '#core/day.ts'
import type { RemoteCommand } from '#core/remote/command.ts'
import type { OscStatus } from '#core/remote/server.ts'
import { KeyedQueue } from '../../support/keyed-queue.ts'
import { listenAddress } from '../local-addresses.ts'
import { RateLimiter } from '../rate-limiter.ts'
import { oscToCommand } from './command.ts'
import { type OscMessage, parseOscPacket } from './packet.ts'

export const OSC_MESSAGES_PER_MINUTE = 600
/** Senders can be forged, each with a budget of its own: beyond this many waiting messages, datagrams are dropped. */
const MAX_WAITING = 2 * OSC_MESSAGES_PER_MINUTE
const SLICE_MS = 4

export interface OscDeps {
  now: () => number
  onCommand: (command: RemoteCommand) => unknown
}

/** Needs no password, and never answers. */
export class OscServer {
  readonly #deps: OscDeps
  readonly #limiter: RateLimiter
  readonly #queue = new KeyedQueue()
  #socket: Socket | null = null
  #port = 0
  #lan = false
  #waiting: OscMessage[] = []
  #scheduled = false

  constructor(deps: OscDeps) {
    this.#deps = deps
    this.#limiter = new RateLimiter(OSC_MESSAGES_PER_MINUTE, MINUTE_MS, deps.now)
  }

  get running(): boolean {
    return this.#socket !== null
  }

  status(): OscStatus {
    return { enabled: this.running, port: this.#port, lan: this.#lan }
  }

  /** Restarts a running listener. Rejects, and stays stopped, when the port cannot be had. */
  start(port: number, lan: boolean): Promise<OscStatus> {
    return this.#queue.run('socket', async () => {
      await this.#close()
      const socket = createSocket('udp4', (bytes, { address }) => this.#receive(bytes, address))
      try {
        await once(socket.bind(port, listenAddress(lan)), 'listening')
      } catch (error) {
        socket.close()
        throw error
      }
      socket.on('error', (error) => console.error('[osc] socket error', error))
      this.#socket = socket
      this.#port = socket.address().port
      this.#lan = lan
      return this.status()
    })
  }

  stop(): Promise<void> {
    return this.#queue.run('socket', () => this.#close())
  }

  async #close(): Promise<void> {
    const socket = this.#socket
    this.#socket = null
    this.#waiting = []
    if (socket) await once(socket.close(), 'close')
  }

  /** Every message counts, since one bundle can hold thousands; a datagram without any counts as one. */
  #receive(bytes: Buffer, sender: string): void {
    if (!this.#limiter.hit(sender) || this.#waiting.length >= MAX_WAITING) return
    for (const [index, message] of parseOscPacket(bytes).entries()) {
      if (index > 0 && !this.#limiter.hit(sender)) break
      this.#waiting.push(message)
    }
    this.#schedule()
  }

  #schedule(): void {
    if (this.#scheduled || this.#waiting.length === 0) return
    this.#scheduled = true
    setImmediate(() => this.#runSlice())
  }

  /** In order, and with room for the operator in between. */
  #runSlice(): void {
    const end = performance.now() + SLICE_MS
    while (performance.now() < end) {
      const message = this.#waiting.shift()
      if (!message) break
      void this.#run(message)
    }
    this.#scheduled = false
    this.#schedule()
  }

  async #run(message: OscMessage): Promise<void> {
    try {
      const command = oscToCommand(message)
      if (command) await this.#deps.onCommand(command)
    } catch (error) {
      console.error('[osc] command failed', error)
    }
  }
}
