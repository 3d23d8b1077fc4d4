/*
 * Runs the real service over a test library and a loopback server, and checks what a sync
 * requests, stores and announces, also when it fails, is cut short or outlives its sign-in. After
 * connectedCloud the routes and counters are empty, so the expected numbers belong to the test
 * alone. server.replace swaps one answer. server.hold resolves once the request has arrived and
 * gives a function that releases the answer, which stops a sync at a chosen step without sleeping.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { cloudSong } from './church-data.fixture.ts'
import type { Replacement } from './cloud-server.fixture.ts'
import { MAX_PAGES } from './pull.ts'
import { connectedCloud, setUpCloud } from './service.fixture.ts'
import { type CalvestaService, SYNC_INTERVAL_MS } from './service.ts'

const UNAUTHORIZED = { status: 401, body: {} }

test('a sync without news costs three requests and no reload; one with news reloads once', async () => {
  const { server, service, heard, repo } = await connectedCloud()
  // The second call joins the first, so both cost one round.
  await Promise.all([service.syncNow(), service.syncNow()])
  expect([server.takeRoutes(), heard.dataChanges]).toEqual([['me', 'songs', 'plans'], 0])

  server.grace.songs.put(cloudSong('a', { title: 'New' }), cloudSong('d'))
  server.grace.songs.remove('b')
  await service.syncNow()
  expect(repo.listSongs().map(({ title }) => title)).toEqual(['New', 'Song c', 'Song d'])
  // Three changed songs make one call: the pull only marks the news, and the service announces it
  // when the sync ends.
  expect(heard.dataChanges).toBe(1)
})

test('it syncs every five minutes until the sign-in has expired', async () => {
  // Faked before the service starts, or its interval would be a real one. Other timers stay real,
  // since the secret box sleeps on one.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const { server, service } = await connectedCloud()
  await server.oauth.revokeGrants()
  vi.advanceTimersByTime(SYNC_INTERVAL_MS)
  expect(service.getStatus().syncing).toBe(true)
  // Joins the sync that the timer began, and so waits for its end.
  await service.syncNow()
  expect([service.getStatus().state, vi.getTimerCount()]).toEqual(['reauth', 0])
})

test('a listener that asks for a sync from inside a status joins the running one', async () => {
  const { server, quit, launch } = await connectedCloud()
  await quit()
  let listening: CalvestaService | undefined
  const { service } = await launch({ onStatus: ({ syncing }) => syncing && void listening?.syncNow() })
  // Waits out the sync that launch began, while the listener still has no service to call.
  await service.syncNow()
  server.takeRoutes()
  listening = service
  // The first status arrives inside this call. The slot is already taken by then, so the listener
  // gets the running sync instead of beginning another.
  await service.syncNow()
  expect(server.takeRoutes()).toEqual(['me', 'songs', 'plans'])
})

test.each<[Replacement | 'drop', string]>([
  ['drop', 'offline'],
  [{ status: 403, body: { error: 'ORVANTA_SCOPE_DENIED' } }, 'scope'],
  [{ status: 403, body: { error: 'PLAN_FEATURE_REQUIRED' } }, 'feature'],
  [{ status: 503, body: '<html>' }, 'unknown'],
  [{ status: 200, body: '<html>' }, 'unknown'],
])('songs are announced although the plans fail with %j', async (answer, error) => {
  const { server, service, heard } = await connectedCloud()
  server.grace.songs.put(cloudSong('d'))
  server.replace('plans', answer)
  await service.syncNow()
  expect(service.getStatus()).toMatchObject({ state: 'connected', syncing: false, error })
  // Songs come before plans and each page is committed by itself, so d is stored before the
  // failure.
  expect(heard.dataChanges).toBe(1)
  await service.syncNow()
  expect(service.getStatus().error).toBeNull()
  expect(service.getStatus()).not.toHaveProperty('errorMessage')
})

test('songs of a sync that a new sign-in cuts short are announced too', async () => {
  const { server, service, heard } = await connectedCloud()
  server.grace.songs.put(cloudSong('d'))
  const held = server.hold('plans')
  void service.syncNow()
  await held
  // The old sync ends aborted and announces nothing, so connect has to pass on the news of d.
  await service.connect()
  expect(heard.dataChanges).toBe(1)
})

test('an interrupted reset begins again, and prunes only at its end', async () => {
  const { server, service, songIds } = await connectedCloud()
  server.grace.songs.put(cloudSong('d'))
  server.grace.songs.remove('a')
  server.grace.plans.remove('p')
  for (const scope of ['songs', 'plans'] as const) server.grace[scope].forgetDeletions()
  // Drops the second songs request, the one for d. Without a last page nothing is pruned, so a
  // stays, and the old cursor is kept.
  server.replace('songs', 'drop', 2)
  await service.syncNow()
  expect(songIds()).toEqual(['a', 'b', 'c'])
  await service.syncNow()
  expect([songIds(), service.listPlans()]).toEqual([['b', 'c', 'd'], []])
})

test('a reset that is too long for one sync prunes nothing, and the next sync goes on', async () => {
  const { server, service, songIds } = await connectedCloud()
  server.pageSize = 1
  // 203 songs in pages of one: the first sync stops after 200, which leaves three songs requests
  // to the next.
  server.grace.songs.put(...Array.from({ length: MAX_PAGES }, (_, n) => cloudSong(`n${n}`)), cloudSong('a'))
  server.grace.songs.forgetDeletions()
  await service.syncNow()
  expect(songIds()).toContain('a')
  server.takeRoutes()
  await service.syncNow()
  expect(server.takeRoutes()).toEqual(['me', 'songs', 'songs', 'songs', 'plans'])
  expect(songIds()).toHaveLength(MAX_PAGES + 3)
})

test.each(['songs', 'token'] as const)(
  'a sync that waits for its %s answer at a sign-out leaves no trace, and holds up no new sign-in',
  async (route) => {
    const { server, service, songIds, heard } = await connectedCloud()
    server.grace.songs.put(cloudSong('d'))
    // The 401 forces a renewal, so that there is a token request to hold. In the songs case the
    // sync gets past it.
    server.replace('me', UNAUTHORIZED)
    const held = server.hold(route)
    const stale = service.syncNow()
    const release = await held
    expect(service.disconnect()).toMatchObject({ state: 'disconnected', syncing: false, church: null })
    expect([songIds(), service.listPlans(), heard.dataChanges]).toEqual([[], [], 1])

    server.oauth.account = 'hope'
    await service.connect()
    heard.statuses = []
    release()
    await stale
    // The late answer meets an aborted session, so the old sync writes neither songs nor a status.
    expect([songIds(), heard.statuses]).toEqual([['z'], []])
    await service.syncNow()
    expect(service.getStatus()).toMatchObject({ state: 'connected', error: null })
  },
)

test('a quit waits for the renewal in flight and begins no other', async () => {
  const { server, service, quit, launch } = await setUpCloud()
  server.oauth.accessSeconds = 30
  await service.connect()
  const held = server.hold('token')
  const syncing = service.syncNow()
  const release = await held
  server.takeRoutes()
  // Not awaited yet, since it waits for the held renewal until its grace of three seconds is over.
  const quitting = quit()
  release()
  await quitting
  const { service: restarted } = await launch()
  await Promise.all([syncing, restarted.syncNow()])
  expect(restarted.getStatus()).toMatchObject({ state: 'connected', error: null })
  // One before each of the restarted program's three calls.
  expect(server.takeRoutes().filter((route) => route === 'token')).toHaveLength(3)
})

test('a crash right after a renewal keeps the sign-in', async () => {
  const { server, service, launch } = await connectedCloud()
  server.replace('me', UNAUTHORIZED)
  // The first request gets the 401. The second follows the renewal, and there the first run is
  // left hanging without a quit.
  const held = server.hold('me', 2)
  void service.syncNow()
  await held
  const { service: restarted } = await launch()
  // Makes the restarted program renew too, which depends on the tokens that the first run left in
  // the file.
  server.replace('plans', UNAUTHORIZED)
  await restarted.syncNow()
  expect(restarted.getStatus()).toMatchObject({ state: 'connected', error: null })
})
