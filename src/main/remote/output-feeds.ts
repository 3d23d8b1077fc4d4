/*
 * Serves each registered output to whoever brings its key. A request passes a rate limit, a method
 * check and route matching; assets go out at that point, while the page, the event stream, media
 * and fonts first need the key of the feed held in the map. Setting a feed changes that map and
 * ends the output's streams when the key differs, and pushing sends a new state to the streams
 * still open. Streams live in the pool given to the constructor, marked with a scope and the
 * output's id, which is how they are found again.
 */
import type { ServerResponse } from 'node:http'
import { MINUTE_MS } from '#core/day.ts'
import type { OutputRenderState } from '#core/outputs/render-state.ts'
import type { OutputFeed } from '../outputs/browser-sink.ts'
import { safeEqual } from '../security/guards.ts'
import type { RemoteDeps } from './deps.ts'
import { STREAM_HEADERS, streamEvent } from './event-stream.ts'
import { type Exchange, limiterKey, sendEmpty, sendError, sendPage } from './exchange.ts'
import { matchOutputRoute } from './output-route.ts'
import { RateLimiter } from './rate-limiter.ts'
import { sendFile } from './send-stream.ts'
import type { StreamOwner, StreamPool } from './stream-pool.ts'

const OUTPUT_REQUESTS_PER_MINUTE = 3000
const OUTPUT_KEY_FAILURES_PER_MINUTE = 20
/**
 * Browsers may keep an asset for a year without asking again, so changed content needs a new file
 * name.
 */
const ASSET_CACHE = 'public, max-age=31536000, immutable'
const LIBRARY_FILE_CACHE = 'private, max-age=3600'

export const OUTPUT_PAGE_CSP =
  "default-src 'self'; script-src 'self'; style-src 'self' 'unsafe-inline'; font-src 'self' data:; img-src 'self' data:; media-src 'self'; connect-src 'self'; object-src 'none'; base-uri 'none'; form-action 'none'; frame-ancestors 'none'"

/** An empty key is refused, so that an output without one cannot be reached. */
export const sameToken = (given: string | null, expected: string): boolean =>
  Boolean(given && safeEqual(given, expected))

const showing = (outputId: string) => (owner: StreamOwner) =>
  owner.scope === 'output' && owner.id === outputId

const sendIfThere = (exchange: Exchange, file: string | null, cache: string) =>
  file ? sendFile(exchange, file, cache) : sendError(exchange.response, 'not_found')

/** Everything under /output/: the browser sources' page, their streams and the files that they draw. */
export class OutputFeeds {
  readonly #deps: RemoteDeps
  readonly #streams: StreamPool
  readonly #feeds = new Map<string, OutputFeed>()
  readonly #requests: RateLimiter
  readonly #keyFailures: RateLimiter

  constructor(deps: RemoteDeps, streams: StreamPool) {
    this.#deps = deps
    this.#streams = streams
    this.#requests = new RateLimiter(OUTPUT_REQUESTS_PER_MINUTE, MINUTE_MS, deps.now)
    this.#keyFailures = new RateLimiter(OUTPUT_KEY_FAILURES_PER_MINUTE, MINUTE_MS, deps.now)
  }

  set(outputId: string, feed: OutputFeed | null): void {
    // Going from 'key' to 'key' keeps the streams open, and their next state comes by push. A
    // changed key, or null for the feed, ends them, since they were opened with a key that no
    // longer holds.
    if (feed?.token !== this.#feeds.get(outputId)?.token) this.#streams.end(showing(outputId))
    if (feed) this.#feeds.set(outputId, feed)
    else this.#feeds.delete(outputId)
  }

  push(outputId: string, state: OutputRenderState): void {
    const streams = this.#streams.of(showing(outputId))
    if (streams.length === 0) return
    // The event is built once for all streams, and not at all when nobody listens.
    const event = streamEvent('state', state)
    for (const stream of streams) stream.send(event)
  }

  connections(outputId: string): number {
    return this.#streams.of(showing(outputId)).length
  }

  answer(exchange: Exchange): void | Promise<void> {
    const { request, response, url } = exchange
    const client = limiterKey(exchange)
    // Counted before anything else, so refused methods and unknown paths use up the budget too.
    if (!this.#requests.hit(client)) return sendError(response, 'rate_limited')
    if (request.method !== 'GET' && request.method !== 'HEAD') return sendEmpty(response, 405)
    const route = matchOutputRoute(url.pathname)
    if (!route) return sendError(response, 'not_found')
    // Assets are answered before the key check because the page links to them without a key.
    if (route.type === 'asset') return sendIfThere(exchange, this.#deps.outputAsset(route.file), ASSET_CACHE)

    const feed = this.#feeds.get(route.outputId)
    // An unknown output and a wrong key get the same answer, so the reply does not tell which
    // outputs exist. Only failures reach this limiter: after twenty in a minute a client reads
    // 'rate_limited', yet the right key still works.
    if (!feed || !sameToken(url.searchParams.get('k'), feed.token))
      return sendError(response, this.#keyFailures.hit(client) ? 'unauthorized' : 'rate_limited')

    switch (route.type) {
      case 'page':
        return this.#sendPage(response)
      case 'events':
        return this.#openStream(exchange, route.outputId, feed)
      case 'media':
      case 'font':
        // An SVG that is opened as a page would run its script in the origin that holds a phone's token.
        response.setHeader('Content-Security-Policy', 'sandbox')
        // The route type picks the lookup: 'media' calls mediaFile and 'font' calls fontFile. Null
        // from either becomes 'not_found'.
        return sendIfThere(exchange, this.#deps[`${route.type}File`](route.hash), LIBRARY_FILE_CACHE)
    }
  }

  async #sendPage(response: ServerResponse): Promise<void> {
    try {
      // Null means that there is no built page, which is answered apart from a read that throws.
      const html = await this.#deps.outputPage()
      if (html === null) sendError(response, 'not_built')
      else sendPage(response, Buffer.from(html), OUTPUT_PAGE_CSP)
    } catch (error) {
      console.error('[remote] output page', error)
      sendError(response, 'internal')
    }
  }

  #openStream(exchange: Exchange, id: string, feed: OutputFeed): void {
    // A probe must not push a real source out.
    if (exchange.request.method === 'HEAD') return void exchange.response.writeHead(200, STREAM_HEADERS).end()
    const stream = this.#streams.open(exchange, { id, scope: 'output' })
    // A new source gets the current state at once instead of waiting for the next push. Nothing is
    // awaited in between, so no push can overtake it. A null state sends nothing.
    const state = feed.state()
    if (state) stream?.send(streamEvent('state', state))
  }
}
