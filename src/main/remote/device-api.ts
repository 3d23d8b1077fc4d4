/*
 * Answers requests that carry a device token and pushes the show to the streams those devices hold
 * open. A request is matched to a device by the hash of its token, then held to the scope of that
 * device, and only then routed to the state, a stream, the library or a command. Full reads, new
 * streams and broadcasts share one serialised running order, which the next broadcast of "items"
 * replaces or drops.
 */
import { validateCommand } from '#core/remote/command.ts'
import type { RemoteDevice } from '#core/remote/server.ts'
import type { RemoteDeps } from './deps.ts'
import { hashToken, parseBearer } from './device-token.ts'
import { streamEvent, type StreamEvent } from './event-stream.ts'
import { type Exchange, JSON_TYPE, sendBytes, sendError, sendJson } from './exchange.ts'
import { isStageAllowed } from './guards.ts'
import { answerLibrary } from './library-routes.ts'
import { readJson } from './read-json.ts'
import { isDevice, type StreamPool } from './stream-pool.ts'

const TOUCH_INTERVAL_MS = 60_000
/**
 * "/cmd/next" gives "next". A name with capitals or digits, or of more than 32 characters, does
 * not match and ends as "not_found".
 */
const COMMAND_ROUTE_RE = /^\/cmd\/([a-z-]{1,32})$/

type Device = Pick<RemoteDevice, 'id' | 'scope'>

/** Everything that needs a device token. */
export class DeviceApi {
  readonly #deps: RemoteDeps
  readonly #streams: StreamPool
  readonly #lastTouch = new Map<string, number>()
  /** The running order can be megabytes: it is serialised when first needed, and once for each publication. */
  #items: StreamEvent | null = null

  constructor(deps: RemoteDeps, streams: StreamPool) {
    this.#deps = deps
    this.#streams = streams
  }

  answer(exchange: Exchange): void | Promise<void> {
    const { request, response, url } = exchange
    const device = this.#authenticate(exchange)
    if (!device) return
    if (device.scope === 'stage' && !isStageAllowed(request.method, url.pathname))
      return sendError(response, 'forbidden_scope')

    if (request.method === 'GET') {
      if (url.pathname === '/state') return this.#sendState(exchange, device)
      if (url.pathname === '/events') return this.#openStream(exchange, device)
      return answerLibrary(this.#deps, exchange)
    }
    const name = request.method === 'POST' && COMMAND_ROUTE_RE.exec(url.pathname)?.[1]
    return name ? this.#runCommand(exchange, name) : sendError(response, 'not_found')
  }

  broadcast(name: StreamEvent['name'], data: unknown): void {
    const streams = this.#streams.of(name === 'items' ? ({ scope }) => scope === 'control' : isDevice)
    // With no stream to serve nothing is serialised, and storing null below makes the next reader
    // build the running order afresh. A change that is not broadcast as "items" would leave the
    // old one in use.
    const event = streams.length > 0 ? streamEvent(name, data) : null
    if (name === 'items') this.#items = event
    if (event) for (const stream of streams) stream.send(event)
  }

  disconnect(deviceId: string): void {
    this.#lastTouch.delete(deviceId)
    this.#streams.end((owner) => isDevice(owner) && owner.id === deviceId)
  }

  disconnectAll(): void {
    this.#lastTouch.clear()
    this.#streams.end(isDevice)
  }

  /** Null when the request was refused. */
  #authenticate({ request, response, ip }: Exchange): Device | null {
    const token = parseBearer(request.headersDistinct.authorization)
    const device = token && this.#deps.findDevice(hashToken(token))
    if (!device) {
      response.setHeader('WWW-Authenticate', 'Bearer')
      sendError(response, 'unauthorized')
      return null
    }
    const now = this.#deps.now()
    // Keeps a busy device from being recorded at every request. After a touch at 1,000,000 a
    // request at 1,060,000 is still passed over, and one at 1,060,001 is recorded.
    if (now - (this.#lastTouch.get(device.id) ?? 0) > TOUCH_INTERVAL_MS) {
      this.#lastTouch.set(device.id, now)
      this.#deps.touchDevice(device.id, ip)
    }
    return device
  }

  #itemsEvent(): StreamEvent {
    return (this.#items ??= streamEvent('items', this.#deps.getItems()))
  }

  #sendState({ response }: Exchange, { scope }: Device): void {
    const state = this.#deps.getState()
    if (scope === 'stage') return sendJson(response, { state })
    // The object is put together around the bytes already serialised, so a running order of
    // megabytes is not turned into JSON again for each reader.
    const head = Buffer.from(`{"state":${JSON.stringify(state)},"items":`)
    sendBytes(response, 200, JSON_TYPE, head, this.#itemsEvent().json, Buffer.from('}'))
  }

  #openStream(exchange: Exchange, device: Device): void {
    // No stream comes back when the pool opens none, hence the optional calls. Nothing is awaited
    // between opening and sending, so no broadcast can slip in before the first full state.
    const stream = this.#streams.open(exchange, device)
    stream?.send(streamEvent('state', this.#deps.getState()))
    if (device.scope === 'control') stream?.send(this.#itemsEvent())
  }

  async #runCommand(exchange: Exchange, name: string): Promise<void> {
    const { response } = exchange
    const json = await readJson(exchange)
    // A body may take seconds to arrive, and the device may have been revoked meanwhile.
    if (!json || !this.#authenticate(exchange)) return
    const command = validateCommand(name, json.body)
    if (!command) return sendError(response, 'invalid_command')
    // A command that the show declines is a 409 with its reason. A throw or a rejection becomes a
    // 500, and its details go to the log, not to the client.
    try {
      const result = await this.#deps.onCommand(command)
      if (result.ok) sendJson(response, { ok: true })
      else sendJson(response, { error: result.error }, 409)
    } catch (error) {
      console.error('[remote] command failed', error)
      sendError(response, 'internal')
    }
  }
}
