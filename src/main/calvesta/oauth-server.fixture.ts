// An OAuth server that is not ours. It rotates refresh tokens, and ends the whole grant when an old one comes again.
import { generateKeyPairSync } from 'node:crypto'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { type KoaContextWithOIDC, Provider } from 'oidc-provider'

const SCOPE = 'calvesta:read calvesta:write'
const DAY_S = 86_400
const SIGNING_KEY = generateKeyPairSync('ec', { namedCurve: 'P-256' }).privateKey.export({ format: 'jwk' })

export class OAuthServer {
  /** Who signs in at the next authorization; null refuses it. */
  account: string | null = 'grace'
  /** Of the access tokens issued from now on. Under a minute, every call of the program renews first. */
  accessSeconds = 3600
  /** Every token that was issued. */
  readonly secrets: string[] = []
  readonly #provider: Provider
  readonly #serve: ReturnType<Provider['callback']>
  readonly #resource: string
  readonly #grants: string[] = []

  /** `beforeAnswer` runs when a request has had its effect. */
  constructor(origin: string, beforeAnswer: (request: IncomingMessage, form: unknown) => Promise<void>) {
    this.#resource = `${origin}/api/orvanta`
    this.#provider = new Provider(origin, {
      clients: [
        {
          client_id: 'calvesta-orvanta',
          application_type: 'native',
          token_endpoint_auth_method: 'none',
          id_token_signed_response_alg: 'ES256',
          redirect_uris: ['http://127.0.0.1/callback'],
          grant_types: ['authorization_code', 'refresh_token'],
        },
      ],
      jwks: { keys: [SIGNING_KEY] },
      routes: { authorization: '/oauth/authorize', token: '/oauth/token' },
      features: {
        devInteractions: { enabled: false },
        resourceIndicators: { getResourceServerInfo: () => ({ scope: SCOPE, accessTokenFormat: 'opaque' }) },
      },
      ttl: {
        AccessToken: () => this.accessSeconds,
        RefreshToken: DAY_S,
        Grant: DAY_S,
        Session: DAY_S,
        Interaction: DAY_S,
      },
      issueRefreshToken: () => true,
      expiresWithSession: () => false,
      findAccount: (_context, accountId) => ({ accountId, claims: () => ({ sub: accountId }) }),
    })
    this.#provider.on('access_token.saved', ({ jti }) => this.secrets.push(jti))
    this.#provider.on('refresh_token.saved', ({ jti }) => this.secrets.push(jti))
    this.#provider.use(async (context, next) => {
      await next()
      await beforeAnswer(context.req, (context as Partial<KoaContextWithOIDC>).oidc?.body)
    })
    this.#serve = this.#provider.callback()
  }

  async answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    if (!request.url?.startsWith('/interaction/')) return this.#serve(request, response)
    const accountId = this.account
    if (!accountId) return this.#provider.interactionFinished(request, response, { error: 'access_denied' })
    const grant = new this.#provider.Grant({ accountId, clientId: 'calvesta-orvanta' })
    grant.addResourceScope(this.#resource, SCOPE)
    const grantId = await grant.save()
    this.#grants.push(grantId)
    await this.#provider.interactionFinished(request, response, {
      login: { accountId },
      consent: { grantId },
    })
  }

  /** Whose bearer token it is; undefined when it does not count. */
  async accountOf(authorization = ''): Promise<string | undefined> {
    const token = await this.#provider.AccessToken.find(authorization.replace(/^Bearer /, ''))
    const grant = token?.aud === this.#resource && (await this.#provider.Grant.find(token.grantId))
    return grant ? token?.accountId : undefined
  }

  async revokeGrants(): Promise<void> {
    for (const id of this.#grants.splice(0)) await (await this.#provider.Grant.find(id))?.destroy()
  }
}

/** The user's browser: follows the redirects of a sign-in to the page at their end. */
export async function browse(start: string): Promise<Response> {
  const cookies = new Map<string, string>()
  for (let url = start; ;) {
    const response = await fetch(url, {
      redirect: 'manual',
      headers: { cookie: [...cookies.values()].join('; ') },
    })
    for (const cookie of response.headers.getSetCookie())
      cookies.set(cookie.replace(/=.*/, ''), cookie.replace(/;.*/, ''))
    const location = response.headers.get('location')
    if (!location) return response
    url = new URL(location, url).href
  }
}
