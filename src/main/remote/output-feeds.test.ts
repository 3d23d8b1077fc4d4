/*
 * Checks the output routes over a running LAN server from the fixture, by plain requests and by
 * open event streams. startFeeds registers three outputs that differ in key and state, and each
 * test calls it for itself. The tests follow the key check and its failure limit, the page with
 * its captions, byte ranges, and the life of streams as keys change.
 */
import { rmSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import type { OutputRenderState } from '#core/outputs/render-state.ts'
import { type Call, type Listener, MEDIA_HASH, startLan } from './lan.fixture.ts'
import { injectLabels } from './output-page.ts'

/**
 * Streams tell states apart by rev alone, so the cast leaves every other field out.
 */
const state = (rev: number) => ({ rev }) as OutputRenderState
const MEDIA = `/output/hall/media/${MEDIA_HASH}`

/**
 * The key of 'new' doubles as a wrong key for 'hall', and its null state means that a stream on it
 * starts without an event.
 */
async function startFeeds() {
  const lan = await startLan()
  lan.remote.setOutputFeed('hall', { token: 'key', state: () => state(1) })
  lan.remote.setOutputFeed('keyless', { token: '', state: () => null })
  lan.remote.setOutputFeed('new', { token: 'other', state: () => null })
  return lan
}

test("only an output's own key opens it, and nothing outside the assets can be named", async () => {
  const { ask, token, dir } = await startFeeds()
  const cases: [string, string, Call?][] = [
    ['/output/hall?k=key', '200'],
    ['/output/hall', '401 unauthorized', { token }],
    ['/output/hall?k=other', '401 unauthorized'],
    ['/output/keyless?k=', '401 unauthorized'],
    ['/output/gone?k=key', '401 unauthorized'],
    [MEDIA, '401 unauthorized'],
    ['/output/hall?k=key', '405', { body: {} }],
    ['/output/assets/page.js', '200'],
    ['/output/assets/missing.js', '404 not_found'],
    ['/output/assets/..%2Fremote.js', '404 not_found'],
    ['/output/hall/media/xyz?k=key', '404 not_found'],
    [`/output/hall/font/${MEDIA_HASH}?k=key`, '404 not_found'],
    [`${MEDIA}?k=key`, '416', { headers: { Range: 'bytes=50-' } }],
  ]
  for (const [path, expected, call] of cases) expect((await ask(path, call)).outcome, path).toBe(expected)

  // Five of the cases above failed on the key, so fifteen more use up the budget of twenty and the
  // next failure is answered with 429.
  for (let failures = 5; failures < 20; failures++) await ask('/output/hall')
  expect((await ask('/output/hall')).outcome).toBe('429 rate_limited')
  rmSync(join(dir, 'browser-output.html'))
  // The right key still gets past a spent failure budget, because the limiter is asked only after
  // a mismatch.
  expect((await ask('/output/hall?k=key')).outcome).toBe('503 not_built')
})

test('the page finds its files behind a trailing slash and carries its captions', async () => {
  const { ask } = await startFeeds()
  const { body, headers } = await ask('/output/hall/?k=key')
  expect(body).toMatch(/src="\/output\/assets\/page.js".*orvanta-labels.*Suivant.*<\/head>/)
  expect(headers['content-security-policy']).toContain("script-src 'self'")
  // The captions are put in by slicing, so "$&" stays as written instead of being expanded as a
  // replacement pattern.
  expect(injectLabels('<head></head>', { next: '"$&>', notes: '', end: '' })).toContain(
    String.raw`&quot;\&quot;$&amp;&gt;&quot;`,
  )
})

test('a library file comes in ranges, and can run no script', async () => {
  const { ask } = await startFeeds()
  expect(await ask(`${MEDIA}?k=key`, { headers: { Range: 'bytes=2-5' } })).toMatchObject({
    outcome: '206',
    body: '2345',
    headers: {
      'content-range': 'bytes 2-5/10',
      'content-type': 'image/svg+xml',
      'content-security-policy': 'sandbox',
      'cache-control': 'private, max-age=3600',
    },
  })
})

test('an output feeds its eight newest streams until its key changes; a probe opens none', async () => {
  const { ask, listen, remote, ipc } = await startFeeds()
  const waiting = await listen('/output/new/events?k=other')
  const streams: Listener[] = []
  // The ninth stream pushes out the first, streams[0], and leaves eight.
  for (let count = 0; count < 9; count++) streams.push(await listen('/output/hall/events?k=key'))
  expect((await ask('/output/hall/events?k=key', { method: 'HEAD' })).outcome).toBe('200')
  await ipc('remote-revoke-all')
  remote.setOutputFeed('hall', { token: 'key', state: () => null })
  remote.broadcast('state', state(7))
  remote.pushOutput('hall', state(2))

  expect(remote.outputConnections('hall')).toBe(8)
  // Rev 1 came on opening and rev 2 from pushOutput. Rev 7 went to broadcast, which must not reach
  // output streams.
  await expect.poll(() => streams[1]?.events.map(({ data }) => data.rev)).toEqual([1, 2])
  await expect.poll(() => streams[0]?.ended).toBe(true)

  remote.setOutputFeed('hall', { token: 'changed', state: () => null })
  await expect.poll(() => streams.every(({ ended }) => ended)).toBe(true)
  expect((await ask('/output/hall/events?k=key')).outcome).toBe('401 unauthorized')
  expect(waiting).toMatchObject({ ended: false, events: [] })
})
