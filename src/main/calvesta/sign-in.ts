import type { OrvantaMe } from '#core/calvesta/records.ts'
import type { CalvestaClient } from './client.ts'
import { ORVANTA_CLIENT_ID, ORVANTA_SCOPE, orvantaResource } from './config.ts'
import { LoopbackError, LoopbackReceiver } from './loopback.ts'
import { challengeFor, createState, createVerifier } from './pkce.ts'
import type { LoopbackPages } from './result-page.ts'

/** One sign-in: out through the system's browser, back through the loopback receiver. */
export class SignIn {
  readonly client: CalvestaClient
  readonly #verifier = createVerifier()
  readonly #state = createState()
  readonly #receiver: LoopbackReceiver
  readonly #abandoned = new AbortController()

  constructor(client: CalvestaClient, pages: LoopbackPages) {
    this.client = client
    this.#receiver = new LoopbackReceiver(this.#state, pages)
  }

  async askForCode(openExternal: (url: string) => Promise<void>): Promise<string> {
    await this.#receiver.listen()
    this.assertWanted()
    const { apiUrl } = this.client
    const query = new URLSearchParams({
      response_type: 'code',
      client_id: ORVANTA_CLIENT_ID,
      redirect_uri: this.#receiver.redirectUri,
      code_challenge: challengeFor(this.#verifier),
      code_challenge_method: 'S256',
      scope: ORVANTA_SCOPE,
      state: this.#state,
      resource: orvantaResource(apiUrl),
    })
    const redirect = this.#receiver.wait()
    const opening = openExternal(`${apiUrl}/oauth/authorize?${query.toString()}`)
    // Only its failure is waited for: some desktops answer when the browser is closed again.
    const { code } = await Promise.race([redirect, opening.then(() => redirect)])
    return code
  }

  /** Stores the new tokens, and answers whose they are. */
  async redeem(code: string): Promise<OrvantaMe> {
    const { signal } = this.#abandoned
    await this.client.exchangeCode(code, this.#verifier, this.#receiver.redirectUri, signal)
    return this.client.me(signal)
  }

  /** Has no effect once the browser has come back. */
  cancel(): void {
    this.#receiver.cancel()
  }

  /** Ends it at whatever step it is. */
  abandon(): void {
    this.cancel()
    this.#abandoned.abort(new LoopbackError('cancelled'))
  }

  assertWanted(): void {
    this.#abandoned.signal.throwIfAborted()
  }

  close(): void {
    this.#receiver.close()
  }
}
