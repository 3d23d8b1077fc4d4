import { setTimeout as sleep } from 'node:timers/promises'
import { isOrvantaMe, type OrvantaMe } from '#core/calvesta/records.ts'
import { asRecord, compact, isFiniteNumber } from '#core/parse.ts'
import { messageOf } from '../support/message-of.ts'
import { clientHeader, ORVANTA_CLIENT_ID, orvantaResource } from './config.ts'
import { ApiError, reauthError } from './errors.ts'
import type { TokenSet, TokenStore } from './token-store.ts'

const REQUEST_TIMEOUT_MS = 30_000
const EXPIRY_SKEW_MS = 60_000
const DEFAULT_VALIDITY_S = 3600
const PAGE_SIZE = 500
/** A keychain that waits for its password must not hold up the sync. */
const TOKEN_WRITE_WAIT_MS = 3000

interface Request {
  method: 'GET' | 'POST'
  headers: Record<string, string>
  body?: string
}

export type FetchLike = (
  url: string,
  request: Request & { signal: AbortSignal },
) => Promise<{ status: number; json(): Promise<unknown> }>

export interface ClientOptions {
  apiUrl: string
  appVersion: string
  deviceName: string
  fetch: FetchLike
  tokens: TokenStore
  now?: () => number
}

interface Answer {
  status: number
  /** Null when it is empty, cut off or no JSON. */
  body: unknown
}

function refusal({ status, body }: Answer, fallbackCode: string): ApiError {
  const { error } = asRecord(body)
  return new ApiError(status, typeof error === 'string' ? error : fallbackCode)
}

/** The token endpoint and the API of one origin. A call whose `signal` was aborted fails with its reason. */
export class CalvestaClient {
  readonly apiUrl: string
  readonly #options: ClientOptions
  readonly #now: () => number
  #refreshing: Promise<TokenSet> | null = null
  #stopped = false

  constructor(options: ClientOptions) {
    this.apiUrl = options.apiUrl
    this.#options = options
    this.#now = options.now ?? Date.now
  }

  async exchangeCode(code: string, verifier: string, redirectUri: string, signal?: AbortSignal) {
    const form = {
      grant_type: 'authorization_code',
      code,
      client_id: ORVANTA_CLIENT_ID,
      code_verifier: verifier,
      redirect_uri: redirectUri,
      resource: orvantaResource(this.apiUrl),
      device_name: this.#options.deviceName.slice(0, 100),
      app_version: this.#options.appVersion.slice(0, 32),
    }
    const answer = await this.#askForTokens(form, signal)
    signal?.throwIfAborted()
    const tokens = await this.#storeTokens(answer)
    if (!tokens) throw refusal(answer, 'TOKEN_EXCHANGE_FAILED')
    return tokens
  }

  /** Shared, and never aborted: the server takes a refresh token once, so a lost answer ends the sign-in. */
  refresh(): Promise<TokenSet> {
    return (this.#refreshing ??= this.#renew().finally(() => (this.#refreshing = null)))
  }

  /** No renewal starts from now on. Resolves when the one in flight has ended. */
  async stopRenewing(): Promise<void> {
    this.#stopped = true
    await Promise.allSettled([this.#refreshing])
  }

  async get(path: string, query: Record<string, string | number | undefined> = {}, signal?: AbortSignal) {
    const url = new URL(`${this.apiUrl}/api${path}`)
    for (const [name, value] of Object.entries(compact(query))) url.searchParams.set(name, String(value))
    const send = ({ accessToken }: TokenSet) =>
      this.#send(url.href, { method: 'GET', headers: { Authorization: `Bearer ${accessToken}` } }, signal)

    signal?.throwIfAborted()
    const tokens = this.#currentTokens()
    let answer = await send(tokens.expiresAt - EXPIRY_SKEW_MS <= this.#now() ? await this.refresh() : tokens)
    if (answer.status === 401) answer = await send(await this.refresh())
    if (answer.status === 401) throw reauthError()
    if (answer.status < 200 || answer.status > 299) throw refusal(answer, `HTTP_${answer.status}`)
    return answer.body
  }

  async me(signal?: AbortSignal): Promise<OrvantaMe> {
    const account = await this.get('/orvanta/me', {}, signal)
    if (!isOrvantaMe(account)) throw new ApiError(502, 'BAD_ME')
    return account
  }

  syncSongs(cursor: string, signal?: AbortSignal): Promise<unknown> {
    return this.get('/orvanta/sync/songs', { cursor, limit: PAGE_SIZE }, signal)
  }

  syncPlans(cursor: string, signal?: AbortSignal): Promise<unknown> {
    return this.get('/orvanta/sync/plans', { cursor, limit: PAGE_SIZE }, signal)
  }

  #currentTokens(): TokenSet {
    const tokens = this.#options.tokens.load()
    if (!tokens) throw reauthError()
    return tokens
  }

  async #renew(): Promise<TokenSet> {
    if (this.#stopped) throw new Error('The application is quitting')
    const { refreshToken } = this.#currentTokens()
    const answer = await this.#askForTokens({
      grant_type: 'refresh_token',
      refresh_token: refreshToken,
      client_id: ORVANTA_CLIENT_ID,
      resource: orvantaResource(this.apiUrl),
    })
    const current = this.#currentTokens()
    const wasReplaced = current.refreshToken !== refreshToken
    if (wasReplaced || answer.status === 400 || answer.status === 401) throw reauthError()
    const tokens = await this.#storeTokens(answer, current)
    if (!tokens) throw new ApiError(answer.status, 'REFRESH_FAILED')
    return tokens
  }

  /** Null when the answer holds no tokens. They reach the disk before their first use, so that a crash keeps them. */
  async #storeTokens({ status, body }: Answer, previous?: TokenSet): Promise<TokenSet | null> {
    const { access_token: accessToken, refresh_token: rotated, expires_in: seconds, scope } = asRecord(body)
    if (status !== 200 || typeof accessToken !== 'string') return null
    const refreshToken = (typeof rotated === 'string' && rotated) || previous?.refreshToken
    if (!refreshToken) throw new ApiError(500, 'NO_REFRESH_TOKEN')
    const tokens = compact({
      apiUrl: this.apiUrl,
      accessToken,
      refreshToken,
      expiresAt: this.#now() + 1000 * (isFiniteNumber(seconds) && seconds > 0 ? seconds : DEFAULT_VALIDITY_S),
      scope: typeof scope === 'string' ? scope.split(/\s+/).filter(Boolean) : [],
      churchId: previous?.churchId,
    })
    this.#options.tokens.save(tokens)
    await Promise.race([this.#options.tokens.flush(), sleep(TOKEN_WRITE_WAIT_MS, undefined, { ref: false })])
    return tokens
  }

  #askForTokens(form: Record<string, string>, signal?: AbortSignal): Promise<Answer> {
    const headers = { 'Content-Type': 'application/x-www-form-urlencoded' }
    const body = new URLSearchParams(form).toString()
    return this.#send(`${this.apiUrl}/oauth/token`, { method: 'POST', headers, body }, signal)
  }

  async #send(url: string, request: Request, signal?: AbortSignal): Promise<Answer> {
    const { fetch, appVersion } = this.#options
    const timeout = new AbortController()
    const timer = setTimeout(() => timeout.abort(), REQUEST_TIMEOUT_MS)
    try {
      const response = await fetch(url, {
        ...request,
        headers: {
          ...request.headers,
          Accept: 'application/json',
          'X-Calvesta-Client': clientHeader(appVersion),
        },
        signal: signal ? AbortSignal.any([signal, timeout.signal]) : timeout.signal,
      })
      const body = await response.json().catch(() => null)
      signal?.throwIfAborted()
      return { status: response.status, body }
    } catch (error) {
      signal?.throwIfAborted()
      throw new ApiError(0, 'NETWORK', messageOf(error))
    } finally {
      clearTimeout(timer)
    }
  }
}
