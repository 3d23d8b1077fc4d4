import { expect, test } from 'vitest'
import { DEFAULT_API_URL } from '#core/brand/product.ts'
import { CalvestaClient } from './client.ts'
import { API_URL_ENV, clientHeader, resolveApiUrl } from './config.ts'
import { connectedCloud } from './service.fixture.ts'

async function signedInClient() {
  const { server, tokens } = await connectedCloud()
  const clock = { now: Date.now() }
  const options = { apiUrl: server.url, appVersion: '1', deviceName: 'desk', fetch, tokens }
  return { server, tokens, clock, client: new CalvestaClient({ ...options, now: () => clock.now }) }
}

test('calls with a token that is about to expire share one renewal', async () => {
  const { server, client, clock, tokens } = await signedInClient()
  clock.now = tokens.load()!.expiresAt - 60_000
  await Promise.all([client.me(), client.me()])
  expect(server.takeRoutes()).toEqual(['token', 'me', 'me'])
})

test('a refused call is repeated once, after a renewal', async () => {
  const { server, client } = await signedInClient()
  for (const nth of [1, 3, 4]) server.replace('me', { status: 401, body: {} }, nth)
  await client.me()
  await expect(client.me()).rejects.toMatchObject({ code: 'REAUTH' })
  expect(server.takeRoutes()).toEqual(['me', 'token', 'me', 'me', 'token', 'me'])
})

test('a renewal keeps what its answer leaves out, and a failed one changes nothing', async () => {
  const { server, client, tokens, clock } = await signedInClient()
  const before = tokens.load()
  server.replace('token', { status: 503, body: {} })
  await expect(client.refresh()).rejects.toMatchObject({ status: 503, code: 'REFRESH_FAILED' })
  expect(tokens.load()).toBe(before)

  server.replace('token', { status: 200, body: { access_token: 'new', expires_in: 0, scope: ' a  b' } })
  await client.refresh()
  const renewed = { accessToken: 'new', expiresAt: clock.now + 3_600_000, scope: ['a', 'b'] }
  expect(tokens.load()).toEqual({ ...before, ...renewed, churchId: 'c-grace' })
})

test.each([
  [' https://cloud.example:443/ ', 'https://cloud.example'],
  ['http://localhost:4000/', 'http://localhost:4000'],
  ['http://[::1]:4000', 'http://[::1]:4000'],
  ['http://cloud.example', DEFAULT_API_URL],
  ['http://localhost.cloud.example', DEFAULT_API_URL],
  ['https://cloud.example/api', DEFAULT_API_URL],
  ['https://cloud.example?a', DEFAULT_API_URL],
  ['https://me:secret@cloud.example', DEFAULT_API_URL],
  ['', DEFAULT_API_URL],
])('the override "%s" gives the origin %s', (override, origin) => {
  expect(resolveApiUrl({ [API_URL_ENV]: override })).toBe(origin)
})

test('any version makes a valid header', () => {
  expect(['1.2.3 beta;x', ''].map(clientHeader)).toEqual(['orvanta/1.2.3betax', 'orvanta/0'])
})
