/*
 * Runs the HTTP server for remote devices and browser outputs, from opening the port to routing
 * each request. A request passes the pipeline guard, then the host and origin checks, then the
 * router, which hands it to the output feeds, a page, pairing or the device API. Devices and feeds
 * share one pool of event streams, so a single heartbeat and a single shutdown reach them all.
 * Starting and stopping go through one queue and cannot overlap. An address or port exists only
 * while the listener is set.
 */
import { once } from 'node:events'
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo, Socket } from 'node:net'
import { MINUTE_MS } from '#core/day.ts'
import type { OutputRenderState } from '#core/outputs/render-state.ts'
import type { RemoteServerStatus } from '#core/remote/server.ts'
import type { OutputFeed, OutputFeedServer } from '../outputs/browser-sink.ts'
import { KeyedQueue } from '../support/keyed-queue.ts'
import { limitConnections } from './connection-limits.ts'
import type { RemoteDeps } from './deps.ts'
import { DeviceApi } from './device-api.ts'
import type { StreamEvent } from './event-stream.ts'
import { type Exchange, limiterKey, sendEmpty, sendError, sendPage } from './exchange.ts'
import { isAllowedHost, isSameOrigin } from './guards.ts'
import { listenAddress, localAddresses } from './local-addresses.ts'
import { OutputFeeds } from './output-feeds.ts'
import { pairingRoute } from './pairing.ts'
import { PinManager } from './pin.ts'
import { RateLimiter } from './rate-limiter.ts'
import { sendFile } from './send-stream.ts'
import { StreamPool } from './stream-pool.ts'

const REQUESTS_PER_MINUTE = 300
/**
 * The 17th request in a row that has to queue behind an unfinished answer costs the client its
 * connection.
 */
const MAX_PIPELINED = 16
const HEARTBEAT_MS = 25_000
const UI_FONT_PATH = '/assets/ui-font.woff2'

/**
 * Inline scripts and styles are allowed, while anything not listed is blocked by default-src.
 * Pages may connect only to their own origin and may not be framed.
 */
export const PAGE_CSP =
  "default-src 'none'; script-src 'unsafe-inline'; style-src 'unsafe-inline'; img-src 'self' data:; font-src 'self'; connect-src 'self'; base-uri 'none'; form-action 'none'; frame-ancestors 'none'"

/**
 * Set before any check, so refusals carry them too. A handler may replace one, as sendFile does
 * with Cache-Control.
 */
const BASE_HEADERS = new Map([
  ['X-Content-Type-Options', 'nosniff'],
  ['Referrer-Policy', 'no-referrer'],
  ['X-Frame-Options', 'DENY'],
  ['Cache-Control', 'no-store'],
  ['Cross-Origin-Resource-Policy', 'same-origin'],
])

const LISTENER_OPTIONS = {
  headersTimeout: 10_000,
  requestTimeout: 15_000,
  // The two limits are only as exact as this.
  connectionsCheckingInterval: 1000,
  // A request without a host is ours to refuse.
  requireHostHeader: false,
}

/** Phones, stage screens, API keys and browser sources. It owns nothing of the show. */
export class RemoteServer implements OutputFeedServer {
  readonly pin: PinManager
  readonly #deps: RemoteDeps
  readonly #streams = new StreamPool()
  /**
   * start and stop use the same key, so a stop called during a start waits for it and then closes
   * the new listener.
   */
  readonly #queue = new KeyedQueue()
  /**
   * Keyed weakly by socket, so a count goes away with its connection and needs no cleaning up.
   */
  readonly #queued = new WeakMap<Socket, number>()
  readonly #devices: DeviceApi
  readonly #feeds: OutputFeeds
  readonly #limiter: RateLimiter
  readonly #pair: (exchange: Exchange) => Promise<void>
  readonly #localAddresses: () => string[]
  /**
   * Null while stopped. It is set only once the port is open, and cleared before closing begins.
   */
  #listener: { server: Server; port: number; heartbeat: NodeJS.Timeout } | null = null
  #lan = false

  constructor(deps: RemoteDeps) {
    this.#deps = deps
    this.pin = new PinManager(deps.now)
    this.#devices = new DeviceApi(deps, this.#streams)
    this.#feeds = new OutputFeeds(deps, this.#streams)
    this.#limiter = new RateLimiter(REQUESTS_PER_MINUTE, MINUTE_MS, deps.now)
    this.#pair = pairingRoute(deps, this.pin)
    this.#localAddresses = localAddresses(deps.now)
  }

  get running(): boolean {
    return this.#listener !== null
  }

  status(): RemoteServerStatus {
    const lan = this.#lan
    if (!this.#listener) return { enabled: false, port: 0, urls: [], lan }
    const { port } = this.#listener
    const urls = (lan ? this.#localAddresses() : ['127.0.0.1']).map((address) => `http://${address}:${port}`)
    // An expired PIN is replaced on reading, so calling status can change the PIN.
    const { pin, expiresAt, scope } = this.pin.current()
    return { enabled: true, port, urls, lan, pin, pinExpiresAt: expiresAt, pinScope: scope }
  }

  /** Restarts a running server. Rejects, and stays stopped, when the port cannot be had. */
  start(port: number, lan: boolean): Promise<RemoteServerStatus> {
    return this.#queue.run('listener', async () => {
      // The old listener has to let go first, or restarting on the same port would fail with the
      // address in use.
      await this.#close()
      this.#lan = lan
      const server = createServer(
        LISTENER_OPTIONS,
        (request, response) => void this.#handle(request, response),
      )
      limitConnections(server)
      // once rejects if an error event comes before listening. That makes start reject, with the
      // listener still null.
      await once(server.listen(port, listenAddress(lan)), 'listening')
      // Added after listening, so that a failure to open the port goes to the caller. Later errors
      // would end the process if nothing listened for them.
      server.on('error', (error) => console.error('[remote] server error', error))
      const heartbeat = setInterval(() => this.#streams.of().forEach((stream) => stream.ping()), HEARTBEAT_MS)
      // Port 0 lets the system choose, so the real port is read back from the server. The host
      // check and the URLs depend on it.
      this.#listener = { server, port: (server.address() as AddressInfo).port, heartbeat }
      // A PIN shown before the restart stops working, and the new one grants control.
      this.pin.rotate('control')
      return this.status()
    })
  }

  stop(): Promise<void> {
    return this.#queue.run('listener', () => this.#close())
  }

  broadcast(event: StreamEvent['name'], data: unknown): void {
    this.#devices.broadcast(event, data)
  }

  disconnectDevice(deviceId: string): void {
    this.#devices.disconnect(deviceId)
  }

  disconnectAll(): void {
    this.#devices.disconnectAll()
  }

  setOutputFeed(outputId: string, feed: OutputFeed | null): void {
    this.#feeds.set(outputId, feed)
  }

  pushOutput(outputId: string, state: OutputRenderState): void {
    this.#feeds.push(outputId, state)
  }

  outputConnections(outputId: string): number {
    return this.#feeds.connections(outputId)
  }

  async #close(): Promise<void> {
    if (!this.#listener) return
    const { server, heartbeat } = this.#listener
    // Cleared before anything is awaited, so a request that arrives while closing is refused by
    // the host check.
    this.#listener = null
    clearInterval(heartbeat)
    this.#streams.end()
    // The callback runs only when the last connection has ended. Open streams and half-sent
    // requests would hold it back, so they are cut.
    await new Promise((closed) => server.close(closed).closeAllConnections())
  }

  /** Thousands of requests sent in one piece would all be answered in one turn, while the show waits. */
  #cutPipeline({ socket }: IncomingMessage, response: ServerResponse): boolean {
    // A response has no socket while it is queued behind another.
    const queued = response.socket ? 0 : (this.#queued.get(socket) ?? 0) + 1
    // The count returns to 0 as soon as a request is answered directly, so only an unbroken run of
    // queued ones adds up.
    this.#queued.set(socket, queued)
    if (queued > MAX_PIPELINED) socket.destroy()
    // Also true for requests already parsed from a socket that was destroyed earlier, which are
    // then dropped without work.
    return socket.destroyed
  }

  /**
   * The server callback ignores the returned promise, so failures in the checks and routes are
   * caught here and do not become unhandled rejections.
   */
  async #handle(request: IncomingMessage, response: ServerResponse): Promise<void> {
    if (this.#cutPipeline(request, response)) return
    try {
      response.setHeaders(BASE_HEADERS)
      const { host, origin, 'sec-fetch-site': site } = request.headers
      if (!this.#listener || !isAllowedHost(host, this.#listener.port, this.#lan))
        return sendError(response, 'bad_host')
      // Sec-Fetch-Site is set by the browser and also marks cross-site requests that bring no
      // Origin header.
      if (!isSameOrigin(origin, host) || site === 'cross-site') return sendError(response, 'cross_origin')
      // The base is there only because request targets are relative. URL.parse gives null where
      // the constructor would throw.
      const url = URL.parse(request.url ?? '', 'http://localhost')
      if (!url) return sendEmpty(response, 400)
      await this.#route({ request, response, url, ip: request.socket.remoteAddress ?? null })
    } catch (error) {
      console.error('[remote] handler error', error)
      // Once the headers are out the status can no longer change, so the error is only logged.
      if (!response.headersSent) sendError(response, 'internal')
    }
  }

  #route(exchange: Exchange): void | Promise<void> {
    const { request, response, url } = exchange
    // Answered before the limiter, so what a browser output loads does not use up the budget of
    // its address.
    if (url.pathname.startsWith('/output/')) return this.#feeds.answer(exchange)
    if (!this.#limiter.hit(limiterKey(exchange))) return sendError(response, 'rate_limited')
    // A refused preflight keeps a browser from sending the cross-origin request it asked about.
    if (request.method === 'OPTIONS') return sendEmpty(response, 405)

    const language = request.headers['accept-language']
    switch (`${request.method} ${url.pathname}`) {
      case 'GET /':
      case 'GET /index.html':
        return sendPage(response, this.#deps.renderPage(language), PAGE_CSP)
      case 'GET /stage':
        return sendPage(response, this.#deps.renderStagePage(language), PAGE_CSP)
      case `GET ${UI_FONT_PATH}`:
        return sendFile(exchange, this.#deps.uiFontFile(), 'public, max-age=86400')
      case 'POST /pair':
        return this.#pair(exchange)
      default:
        // Whatever has no route above goes to the device API, including unknown paths and other
        // methods. That is why a POST to /stage answers 401 when it has no token.
        return this.#devices.answer(exchange)
    }
  }
}
