/*
 * Takes whole sign-ins through the service, from the browser's address to the first sync, and
 * checks which state, tokens and library remain when one succeeds, fails, is cancelled or brings
 * another church. The fixture's browser signs in by itself. openBrowser swaps it for one that only
 * keeps the address, so the service stays connecting until the test visits that address or
 * cancels. Where timing matters, server.hold stops an answer at a known step, and the test acts
 * before releasing it.
 */
import { describe, expect, test } from 'vitest'
import { browse } from './oauth-server.fixture.ts'
import { connectedCloud, setUpCloud } from './service.fixture.ts'

type Cloud = Awaited<ReturnType<typeof setUpCloud>>

/** Begins a sign-in whose browser stays on the first page. */
async function openBrowser({ service, browser }: Cloud) {
  const opened = Promise.withResolvers<string>()
  const signsIn = browser.open
  // Answers at once without visiting the address, so the service goes on waiting for the redirect.
  browser.open = async (url) => opened.resolve(url)
  const connecting = service.connect()
  const url = await opened.promise
  // Put back, so that a later connect in the same test signs in again.
  browser.open = signsIn
  return { url, connecting }
}

test('a sign-in passes a stray redirect, brings the church, and is resumed offline', async () => {
  const cloud = await setUpCloud()
  const { server, service } = cloud
  const { url, connecting } = await openBrowser(cloud)
  // A second connect begins nothing and answers with the current status.
  expect(await service.connect()).toMatchObject({ state: 'connecting' })
  expect(await service.openPlan('p')).toEqual({ ok: false, error: 'not-connected' })
  // The wrong state gets the fail page, with its body escaped, and the receiver keeps waiting for
  // the real redirect.
  const forged = await fetch(`${new URL(url).searchParams.get('redirect_uri')}?code=x&state=forged`)
  expect([forged.status, await forged.text()]).toEqual([400, expect.stringContaining('&lt;again&gt;')])
  expect(await (await browse(url)).text()).toContain('<h1>In</h1>')

  const { lastSyncAt } = await connecting
  expect(lastSyncAt).not.toBeNull()
  const church = { id: 'c-grace', name: 'Grace Chapel', slug: 'grace', logoUrl: null }
  expect(await connecting).toMatchObject({
    state: 'connected',
    church,
    syncing: false,
    error: null,
    canPersist: true,
  })
  expect(server.tokenForms).toMatchObject([{ device_name: 'desk', app_version: '1.2.3' }])
  // An empty cursor asks for everything from the start.
  expect(server.requests.find(({ route }) => route === 'songs')?.query).toBe('?cursor=&limit=500')
  expect(cloud.songIds()).toEqual(['a', 'b', 'c'])

  await cloud.quit()
  server.offline = true
  const { service: resumed } = await cloud.launch()
  expect(resumed.getStatus()).toMatchObject({ state: 'connected', church, lastSyncAt })
  expect(resumed.listPlans()).toMatchObject([{ id: 'p', itemCount: 2 }])
  // The sync fails offline, yet the plan opens from the library, its reading labelled by
  // readingLabel.
  expect(await resumed.openPlan('p', { churchSlug: 'grace', sync: true })).toMatchObject({
    title: 'Plan p',
    items: [{ songId: 'b' }, { slides: [{ label: 'Lettura' }] }],
  })
  expect(resumed.getStatus()).toMatchObject({ state: 'connected', error: 'offline' })
  expect(await resumed.openPlan('q')).toEqual({ ok: false, error: 'plan-missing' })
  // The slug is compared before the plan is looked up, so even a plan that exists is refused.
  expect(await resumed.openPlan('p', { churchSlug: 'hope' })).toEqual({
    ok: false,
    error: 'other-church',
    church: 'hope',
  })
})

// Each row has the way the sign-in is spoiled, then the error and message it must end with. In the
// cancelled case the browser call never settles, so only the receiver's own rejection can end the
// wait.
test.each<[string, (cloud: Cloud) => unknown, string, unknown]>([
  ['is denied', ({ server }) => (server.oauth.account = null), 'auth', 'access_denied'],
  [
    'has no browser',
    ({ browser }) => (browser.open = () => Promise.reject(new Error('none'))),
    'unknown',
    'none',
  ],
  [
    'is cancelled while the browser opens',
    ({ browser, service }) => (browser.open = () => new Promise(() => service.cancelConnect())),
    'cancelled',
    'cancelled',
  ],
  ['loses the exchange', ({ server }) => server.replace('token', 'drop'), 'offline', expect.any(String)],
  [
    'meets a captive portal',
    ({ server }) => server.replace('token', { status: 200, body: '<html>' }),
    'unknown',
    '200 TOKEN_EXCHANGE_FAILED',
  ],
  [
    'gets no refresh token',
    ({ server }) => server.replace('token', { status: 200, body: { access_token: 'x' } }),
    'unknown',
    '500 NO_REFRESH_TOKEN',
  ],
  [
    'gets no account',
    ({ server }) => server.replace('me', { status: 200, body: { user: {} } }),
    'unknown',
    '502 BAD_ME',
  ],
])('a first sign-in that %s leaves no tokens', async (_, arrange, error, errorMessage) => {
  const cloud = await setUpCloud()
  arrange(cloud)
  // With a bad account the tokens are already stored. They are cleared because no church was saved
  // to go with them.
  expect(await cloud.service.connect()).toMatchObject({ state: 'disconnected', error, errorMessage })
  expect(cloud.tokens.load()).toBeNull()
})

describe.each(['token', 'me'] as const)('a sign-in that waits for its %s answer', (route) => {
  test.each(['disconnect', 'stop'] as const)('stores nothing after %s', async (end) => {
    const { server, service, tokens, sync } = await setUpCloud()
    const held = server.hold(route)
    const connecting = service.connect()
    const release = await held
    // Both ends abort the signal that the exchange and the account request share, so the answer
    // released afterwards is not used.
    service[end]()
    release()
    expect(await connecting).toMatchObject({ state: 'disconnected', church: null })
    expect([tokens.load(), sync.getMe('c-grace')]).toEqual([null, null])
  })
})

test('a cancelled sign-in goes back to what the connection was worth', async () => {
  const cloud = await connectedCloud()
  const { server, service } = cloud
  async function connectAndCancel() {
    const { connecting } = await openBrowser(cloud)
    // Comes before the redirect, so the old session and its client are still untouched.
    service.cancelConnect()
    return connecting
  }
  expect(await connectAndCancel()).toMatchObject({ state: 'connected', error: 'cancelled' })

  await server.oauth.revokeGrants()
  await service.syncNow()
  expect(service.getStatus()).toMatchObject({ state: 'reauth', error: 'auth' })
  // The expired sign-in has dropped its client, but its tokens and church are still saved, which
  // makes it reauth and not disconnected.
  expect(await connectAndCancel()).toMatchObject({ state: 'reauth' })
  // Without a client the sync returns at once, and the plan opens as last stored.
  expect(await service.openPlan('p', { sync: true })).toMatchObject({ ok: true })
  expect(await service.connect()).toMatchObject({ state: 'connected', error: null })
})

test('a sync that fails during a sign-in leaves the status to it', async () => {
  const cloud = await connectedCloud()
  const { server, service } = cloud
  const held = server.hold('me')
  const syncing = service.syncNow()
  const release = await held
  // Opened only after the sync has begun, since syncNow does nothing while the state is
  // connecting.
  const { connecting } = await openBrowser(cloud)
  await server.oauth.revokeGrants()
  release()
  await syncing
  // The failed sync may only clear its syncing flag here. Its auth error would otherwise replace
  // the connecting state.
  expect(service.getStatus()).toMatchObject({ state: 'connecting', syncing: false, error: null })
  service.cancelConnect()
  // The failure still counts: it dropped the client, so the cancelled sign-in cannot fall back to
  // connected.
  expect(await connecting).toMatchObject({ state: 'reauth' })
})

test("another church replaces the first, and the old sync never runs on the new church's tokens", async () => {
  const { server, service, songIds, sync } = await connectedCloud()
  const held = server.hold('me')
  const oldSync = service.syncNow()
  const releaseOldSync = await held
  server.oauth.account = 'hope'
  // The old sync's request is already held, so this one catches the account request of the new
  // sign-in, after the code exchange.
  const heldAccount = server.hold('me')
  const connecting = service.connect()
  const releaseAccount = await heldAccount
  server.takeRoutes()
  releaseOldSync()
  await oldSync
  // The session ended before the exchange, so the old sync stops at its first answer and asks for
  // no songs.
  expect(server.takeRoutes()).toEqual([])
  releaseAccount()
  expect(await connecting).toMatchObject({ church: { slug: 'hope' } })
  expect([songIds(), service.listPlans(), sync.getMe('c-grace')]).toEqual([['z'], [], null])
})

test("tokens of another church than the library's ask for a new sign-in", async () => {
  const { server, service, songIds } = await connectedCloud()
  server.oauth.account = 'hope'
  // The exchange succeeds but the account request fails, which leaves hope's tokens beside grace's
  // library.
  server.replace('me', { status: 503, body: {} })
  await service.connect()
  // Still runs, because the failed sign-in fell back to connected. The account's church id then
  // differs from the library's, and the pull stops before it writes.
  await service.syncNow()
  expect(service.getStatus()).toMatchObject({ state: 'reauth', errorMessage: 'church changed' })
  expect(songIds()).toEqual(['a', 'b', 'c'])
})

test('a sign-in of another server is dropped at the start, with its data', async () => {
  const { quit, launch, songIds, heard } = await connectedCloud()
  await quit()
  const { service, tokens } = await launch({ apiUrl: 'http://127.0.0.1:9' })
  expect(service.getStatus()).toMatchObject({ state: 'disconnected', church: null })
  // The one change announced is the emptied library. With no saved sign-in left, no sync begins
  // against the new address.
  expect([tokens.load(), songIds(), heard.dataChanges]).toEqual([null, [], 1])
})
