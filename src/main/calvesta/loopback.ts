import { once } from 'node:events'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { REDIRECT_PATH } from './config.ts'
import { stateMatches } from './pkce.ts'
import { type LoopbackPages, type Outcome, RESULT_PAGE_HEADERS, resultPage } from './result-page.ts'

const HOST = '127.0.0.1'
const WAIT_MS = 300_000
/** Time for the result page to reach the browser. */
const CLOSE_DELAY_MS = 50

export class LoopbackError extends Error {
  readonly code: 'timeout' | 'cancelled' | 'denied' | 'no-code'

  constructor(code: LoopbackError['code'], message: string = code) {
    super(message)
    this.code = code
  }
}

type Result = { code: string } | LoopbackError

function resultOf(query: URLSearchParams): Result {
  const refusal = query.get('error')
  if (refusal) return new LoopbackError('denied', refusal)
  const code = query.get('code')
  return code ? { code } : new LoopbackError('no-code')
}

/** Waits for the browser to come back from one sign-in. The first result counts, even before `wait` is called. */
export class LoopbackReceiver {
  port = 0
  readonly #expectedState: string
  readonly #pages: LoopbackPages
  readonly #server = createServer((request, response) => this.#answer(request, response))
  readonly #result = Promise.withResolvers<Result>()
  #timer: NodeJS.Timeout | undefined

  constructor(expectedState: string, pages: LoopbackPages) {
    this.#expectedState = expectedState
    this.#pages = pages
  }

  get redirectUri(): string {
    return `http://${HOST}:${this.port}${REDIRECT_PATH}`
  }

  async listen(): Promise<void> {
    await once(this.#server.listen(0, HOST), 'listening')
    this.port = (this.#server.address() as AddressInfo).port
  }

  async wait(timeoutMs = WAIT_MS): Promise<{ code: string }> {
    this.#timer = setTimeout(() => this.#finish(new LoopbackError('timeout')), timeoutMs)
    const result = await this.#result.promise
    clearTimeout(this.#timer)
    if (result instanceof LoopbackError) throw result
    return result
  }

  cancel(): void {
    this.#finish(new LoopbackError('cancelled'))
  }

  close(): void {
    clearTimeout(this.#timer)
    this.#server.close()
    // Browsers keep their connections alive.
    this.#server.closeAllConnections()
  }

  #finish(result: Result): void {
    this.#result.resolve(result)
    setTimeout(() => this.close(), CLOSE_DELAY_MS).unref()
  }

  #answer(request: IncomingMessage, response: ServerResponse): void {
    const refuse = (status: number, text: string) =>
      void response.writeHead(status, { 'Content-Type': 'text/plain' }).end(text)
    const show = (outcome: Outcome) =>
      void response
        .writeHead(outcome === 'done' ? 200 : 400, RESULT_PAGE_HEADERS)
        .end(resultPage(this.#pages, outcome))

    const url = URL.parse(request.url ?? '', `http://${HOST}`)
    if (!url) return refuse(400, 'Bad request')
    if (request.method !== 'GET' || url.pathname !== REDIRECT_PATH) return refuse(404, 'Not found')
    // Stray or forged: the real redirect may still come.
    if (!stateMatches(this.#expectedState, url.searchParams.get('state'))) return show('fail')

    const result = resultOf(url.searchParams)
    show(result instanceof LoopbackError ? 'fail' : 'done')
    this.#finish(result)
  }
}
