// A stand-in for the cloud service on loopback, whose answers a test can hold, drop and replace.
import { once } from 'node:events'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { church } from './church-data.fixture.ts'
import { OAuthServer } from './oauth-server.fixture.ts'

type Route = 'token' | 'me' | 'songs' | 'plans'

/** A text is sent as an HTML page. */
export interface Replacement {
  status: number
  body: object | string
}

interface Trap {
  route: Route
  /** Requests of the route to let through first. */
  skip: number
  /** Instead of the real work. */
  instead?: Replacement | 'drop'
  /** Between the real work and its answer. */
  hold?: () => Promise<void>
}

function send(response: ServerResponse, { status, body }: Replacement): void {
  const isPage = typeof body === 'string'
  response.writeHead(status, { 'Content-Type': isPage ? 'text/html' : 'application/json' })
  response.end(isPage ? body : JSON.stringify(body))
}

export class CloudServer {
  static async start(): Promise<CloudServer> {
    const server = createServer().listen(0, '127.0.0.1')
    await once(server, 'listening')
    return new CloudServer(server)
  }

  readonly url: string
  readonly oauth: OAuthServer
  readonly grace = church('grace', 'Grace Chapel')
  readonly hope = church('hope', 'Hope Church')
  /** The program's requests, as they arrived. */
  readonly requests: { route: Route; query: string }[] = []
  readonly tokenForms: unknown[] = []
  pageSize = 500
  offline = false
  readonly #server: ReturnType<typeof createServer>
  readonly #holds = new WeakMap<IncomingMessage, Trap['hold']>()
  #traps: Trap[] = []

  private constructor(server: ReturnType<typeof createServer>) {
    this.#server = server
    this.url = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
    this.oauth = new OAuthServer(this.url, async (request, form) => {
      if (form) this.tokenForms.push(form)
      await this.#holds.get(request)?.()
    })
    server.on('request', (request, response) => void this.#answer(request, response))
  }

  /** The `nth` request of a route from now on gets this answer, or loses its connection. */
  replace(route: Route, instead: Replacement | 'drop', nth = 1): void {
    this.#traps.push({ route, instead, skip: nth - 1 })
  }

  /** Resolves when that request has had its effect, with the function that lets its answer go. */
  hold(route: Route, nth = 1): Promise<() => void> {
    return new Promise((arrived) => {
      this.#traps.push({ route, skip: nth - 1, hold: () => new Promise((release) => arrived(release)) })
    })
  }

  /** The routes asked for since the last call. */
  takeRoutes(): Route[] {
    return this.requests.splice(0).map(({ route }) => route)
  }

  [Symbol.dispose](): void {
    this.#server.close().closeAllConnections()
  }

  async #answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const url = new URL(request.url ?? '', this.url)
    const path = /^\/oauth\/(token)$|^\/api\/orvanta\/(me)$|^\/api\/orvanta\/sync\/(songs|plans)$/.exec(
      url.pathname,
    )
    const route = path?.slice(1).find(Boolean) as Route | undefined
    if (!route) return this.oauth.answer(request, response)

    this.requests.push({ route, query: url.search })
    const trap = this.#traps.filter((each) => each.route === route && each.skip-- === 0)[0]
    this.#traps = this.#traps.filter(({ skip }) => skip >= 0)
    if (this.offline || trap?.instead === 'drop') return void request.socket.destroy()
    if (trap?.instead) return send(response, trap.instead)
    if (!/^orvanta\/[\d.]+$/.test(String(request.headers['x-calvesta-client'])))
      return send(response, { status: 400, body: { error: 'UNKNOWN_CLIENT' } })

    this.#holds.set(request, trap?.hold)
    if (route === 'token') return this.oauth.answer(request, response)
    const answer = await this.#read(route, url.searchParams, request.headers.authorization)
    await trap?.hold?.()
    send(response, answer)
  }

  async #read(
    route: Exclude<Route, 'token'>,
    query: URLSearchParams,
    authorization?: string,
  ): Promise<Replacement> {
    const account = await this.oauth.accountOf(authorization)
    const data = [this.grace, this.hope].find(({ me }) => me.church.slug === account)
    if (!data) return { status: 401, body: { error: 'UNAUTHORIZED' } }
    if (route === 'me') return { status: 200, body: data.me }
    const size = Math.min(this.pageSize, Number(query.get('limit')))
    return { status: 200, body: data[route].page(query.get('cursor') ?? '', size) }
  }
}
