/*
 * Exercises the LAN server over real sockets, from host checks and pairing to event streams and
 * shutdown. Each server test starts its own instance through startLan, sends requests as a client
 * would, and compares the answers with the state of the controller and repository. Rate limits and
 * PIN lifetimes are tested by moving a clock by hand, so no test waits for them. What reaches a
 * client over a socket arrives later than the call that caused it, hence the polling.
 */
import { once } from 'node:events'
import { request } from 'node:http'
import { connect } from 'node:net'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { MINUTE_MS } from '#core/day.ts'
import { bible, slide, song } from '../db/library.fixture.ts'
import { MAX_CONNECTIONS_PER_ADDRESS } from './connection-limits.ts'
import { isAllowedHost } from './guards.ts'
import { type Call, type Listener, send, startLan } from './lan.fixture.ts'
import { PIN_TTL_MS } from './pin.ts'
import { PAGE_CSP } from './server.ts'

// Undoes spies such as the silenced console.error, which would otherwise hide errors in later
// tests.
afterEach(() => vi.restoreAllMocks())

// A LAN address passes only in LAN mode, and a domain name in neither, even one that begins like
// an address. The port must be present and match 7777.
test.for<[string | undefined, boolean, boolean]>([
  ['LocalHost:7777', true, true],
  ['[::1]:7777', true, true],
  ['192.168.1.10:7777', false, true],
  ['[fe80::1]:7777', false, true],
  ['[fe80::1%eth0]:7777', false, false],
  ['church.example:7777', false, false],
  ['192.168.1.10.example:7777', false, false],
  ['127.0.0.1:8888', false, false],
  ['127.0.0.1', false, false],
  [undefined, false, false],
])('the host %s passes on loopback: %s, on the LAN: %s', ([host, loopback, lan]) => {
  expect([false, true].map((mode) => isAllowedHost(host, 7777, mode))).toEqual([loopback, lan])
})

// Each refusal is checked for its outcome, its base headers and the absence of CORS headers.
// Without those, a browser does not let a page of another origin read the answer.
test('what is refused changes nothing, and no answer opens the server to another site', async () => {
  const { ask, token, port, controller } = await startLan()
  const next = { token, body: {} }
  // Both bodies of 65,537 bytes are one byte over the limit: the first is refused by its declared
  // length, the chunked one only while it is read. The path /output/../state is normalised to
  // /state before routing, so it meets the token check, and "//" cannot be parsed as a URL at all.
  const cases: [string, Call, string][] = [
    ['/cmd/next', { ...next, headers: { Host: `evil.example:${port}` } }, '421 bad_host'],
    ['/cmd/next', { ...next, setHost: false }, '421 bad_host'],
    ['/cmd/next', { ...next, headers: { Origin: 'http://evil.example' } }, '403 cross_origin'],
    ['/cmd/next', { ...next, headers: { Origin: 'null' } }, '403 cross_origin'],
    ['/cmd/next', { ...next, headers: { 'Sec-Fetch-Site': 'cross-site' } }, '403 cross_origin'],
    ['/cmd/next', { method: 'OPTIONS' }, '405'],
    ['/cmd/next', { body: {} }, '401 unauthorized'],
    ['/cmd/next', { body: {}, token: `qpd_${'x'.repeat(43)}` }, '401 unauthorized'],
    ['/cmd/next', { body: {}, headers: { Authorization: `bearer ${token}` } }, '401 unauthorized'],
    ['/cmd/next', { body: {}, headers: { Authorization: [`Bearer ${token}`, 'x'] } }, '401 unauthorized'],
    ['/cmd/next', { ...next, headers: { 'Content-Type': 'text/plain' } }, '415 json_required'],
    ['/cmd/next', { token, body: '{' }, '400 invalid_json'],
    ['/cmd/next', { token, body: '{}'.padEnd(65_537) }, '413 too_large'],
    [
      '/cmd/next',
      { token, body: '{}'.padEnd(65_537), headers: { 'Transfer-Encoding': 'chunked' } },
      '413 too_large',
    ],
    ['/cmd/next', { token }, '404 not_found'],
    ['/cmd/format-disk', next, '400 invalid_command'],
    ['/cmd/take', next, '409 nothing-in-preview'],
    ['/output/../state', {}, '401 unauthorized'],
    ['/stage', { body: {} }, '401 unauthorized'],
    ['//', {}, '400'],
    ['/assets/ui-font.woff2', {}, '404'],
  ]
  const before = controller.snapshotState
  for (const [path, call, expected] of cases) {
    const { outcome, headers } = await ask(path, call)
    expect(outcome, `${path} ${JSON.stringify(call.headers)}`).toBe(expected)
    expect(headers).toMatchObject({ 'x-frame-options': 'DENY', 'cache-control': 'no-store' })
    expect(Object.keys(headers).join()).not.toContain('access-control')
  }
  // toBe compares identity, so even replacing the snapshot with an equal one would fail here.
  expect(controller.snapshotState).toBe(before)

  const own = { Origin: `http://127.0.0.1:${port}`, 'Content-Type': 'Application/JSON ; charset=utf-8' }
  // The padding is blanks, which JSON allows after the value, and 65,536 bytes is exactly the
  // limit. The accepted command also proves that the refused ones could have changed the snapshot.
  expect((await ask('/cmd/next', { token, body: '{}'.padEnd(65_536), headers: own })).outcome).toBe('200')
  expect(controller.snapshotState).not.toBe(before)
})

// German is not among the languages served. The phone therefore gets Italian, its second choice,
// while the stage screen names no other and gets the program's French.
test("the pages speak the browser's language, else the program's", async () => {
  const { ask } = await startLan()
  const phone = await ask('/index.html', { headers: { 'Accept-Language': 'de, it;q=0.8' } })
  const stage = await ask('/stage', { headers: { 'Accept-Language': 'de' } })
  expect(phone.body).toMatch(/lang="it".*remote\(\)/s)
  expect(stage.body).toMatch(/lang="fr".*stage\(\)/s)
  for (const { headers } of [phone, stage]) expect(headers['content-security-policy']).toBe(PAGE_CSP)
})

test('an address has 300 requests a minute, and a device is noted as seen once a minute', async () => {
  const { ask, token, clock, repo } = await startLan()
  const touch = vi.spyOn(repo, 'touchDevice')
  // These 300 requests use up the budget, so the next one, even for a plain page, is refused.
  for (let count = 0; count < 300; count++) expect((await ask('/macros', { token })).outcome).toBe('200')
  expect(await ask('/')).toMatchObject({ outcome: '429 rate_limited', headers: { 'retry-after': '60' } })
  // Paths under /output/ are routed before the limiter and still answer.
  expect((await ask('/output/assets/page.js')).outcome).toBe('200')
  clock.now += MINUTE_MS + 1
  expect((await ask('/macros', { token })).outcome).toBe('200')
  // 301 requests got through with the token, but only the first one and the one after the clock
  // moved were written to the repository.
  expect(touch).toHaveBeenCalledTimes(2)
  expect(repo.listDevices()[0]?.lastIp).toBe('127.0.0.1')
})

describe('pairing', () => {
  test('a PIN pairs one device, and only the hash of its token is stored', async () => {
    const { ask, pair, remote, repo, notify } = await startLan()
    // Kept from before the pairing, so that the last line can send the same PIN a second time.
    const { pin } = remote.status()
    // The NUL character is dropped from the name.
    const { json } = await pair({ name: 'An\u0000na' })
    expect(json).toMatchObject({ name: 'Anna', scope: 'control' })
    expect((await ask('/state', { token: String(json.token) })).outcome).toBe('200')
    // Searches every column of every row, so the raw token would be found wherever it was stored.
    expect(JSON.stringify(repo.db.prepare('SELECT * FROM remote_devices').all())).not.toContain(json.token)
    expect(notify).toHaveBeenLastCalledWith('remote-devices-changed', remote.status())
    expect((await pair({ pin })).outcome).toBe('401 pin_invalid')
  })

  test('the fifth wrong guess and the tenth minute end a PIN, and an address has ten tries a minute', async () => {
    const { pair, remote, clock } = await startLan()
    const { pin, pinExpiresAt } = remote.status()
    // A replaced PIN is recognised by its later expiry, which needs the clock to have moved since
    // the first one was made.
    clock.now += 10
    // A bad scope uses one of the address's ten tries but does not count as a wrong guess.
    expect((await pair({ scope: 'admin' })).outcome).toBe('400 invalid_scope')
    // A number, a leading space, a missing value and an array are all wrong guesses, even where
    // they would convert to the right digits.
    for (const guess of [Number(pin), ` ${pin}`, undefined, [pin], 'wrong!']) {
      // Checked before each guess, so the PIN is shown to outlast four wrong ones. The fifth
      // replaces it.
      expect(remote.status().pinExpiresAt).toBe(pinExpiresAt)
      expect((await pair({ pin: guess })).outcome).toBe('401 pin_invalid')
    }
    expect(remote.status().pinExpiresAt).toBe(clock.now + PIN_TTL_MS)

    // One bad scope and five guesses make six tries. Four more reach ten, and the eleventh is
    // refused.
    for (let count = 6; count < 10; count++) expect((await pair()).outcome).toBe('200')
    expect((await pair()).outcome).toBe('429 rate_limited')

    // The request is started before the clock moves and answered after, so it brings a PIN that
    // has expired on the way. The jump also begins a new minute for the limiter, which would
    // otherwise answer first.
    const expiring = pair()
    clock.now += PIN_TTL_MS
    expect((await expiring).outcome).toBe('401 pin_expired')
    clock.now += PIN_TTL_MS
    expect(remote.status().pinExpiresAt, 'a shown PIN is a valid one').toBe(clock.now + PIN_TTL_MS)
  })

  test('a stage device only reads the state, whatever it asked for', async () => {
    const { ask, listen, pair, remote, ipc, controller } = await startLan()
    // A device may ask for less than its PIN grants.
    expect((await pair({ scope: 'stage' })).json.scope).toBe('stage')
    await ipc('remote-new-pin', 'stage')
    // Asking for control with a stage PIN still gives a stage device, as the refusals below show.
    const token = String((await pair({ scope: 'control' })).json.token)
    // The PIN that follows a pairing keeps the scope of the one it replaces.
    expect(remote.status().pinScope).toBe('stage')

    // An unknown path is refused like a known one, so the scope is checked before the path is
    // looked up.
    for (const path of ['/songs', '/bibles/kjv/books', '/nowhere'])
      expect((await ask(path, { token })).outcome).toBe('403 forbidden_scope')
    expect((await ask('/cmd/next', { token, body: {} })).outcome).toBe('403 forbidden_scope')
    expect(Object.keys((await ask('/state', { token })).json)).toEqual(['state'])

    const { events } = await listen('/events', { token })
    remote.broadcast('items', controller.items)
    controller.dispatch({ type: 'next' })
    // One state greets the stream and one follows the dispatch. The running order broadcast in
    // between must not arrive.
    await expect.poll(() => events.map(({ name }) => name)).toEqual(['state', 'state'])
    // A restart returns the PIN to the control scope.
    expect((await remote.start(0, false)).pinScope).toBe('control')
  })
})

test('the library is read in its order, with nothing of a song but what the phone shows', async () => {
  const { ask, token, repo } = await startLan()
  expect((await ask('/songs', { token })).json).toEqual([])
  // The ids run down from s250 to s1, so sorting by id would not reproduce the import order.
  const songs = Array.from({ length: 250 }, (_, index) => song(`s${250 - index}`))
  repo.importSongs([song('first', { artist: 'Anon', copyright: 'Secret' }), ...songs])
  // Leaves the positions spaced differently from how the import set them, so reading must not
  // count on their steps.
  repo.db.exec('UPDATE songs SET position = position / 7')
  repo.saveBible(bible('kjv', 'Genesis', ['One', '', 'Three']))
  repo.saveAppSettings({ bibles: { primary: 'kjv' } })

  const cases: [string, unknown][] = [
    ['/songs', [{ id: 'first', title: 'first', artist: 'Anon', slides: [slide()] }, ...songs]],
    ['/bibles', { bibles: repo.listBibles(), selection: { primary: 'kjv', secondary: null } }],
    ['/bibles/kjv/books', [{ idx: 0, name: 'Genesis', short: '', chapters: 1 }]],
    ['/bibles/kjv/book/0/chapter/0', { bookName: 'Genesis', chapterIdx: 0, verses: ['One', '', 'Three'] }],
    [
      '/bibles/kjv/ref?q=Gen%201:3',
      { book: 0, chapter: 0, from: 2, to: 2, label: 'Genesis 1:3', whole: false },
    ],
    ['/bibles/kjv/book/0/chapter/1', { error: 'not_found' }],
    ['/bibles/other/books', { error: 'not_found' }],
    ['/bibles/kjv/ref?q=Nope%209', { error: 'not_found' }],
    ['/bibles/no%20pe/ref?q=Gen', { error: 'invalid_reference' }],
    [`/bibles/kjv/ref?q=${'Gen'.padEnd(61, '+')}`, { error: 'invalid_reference' }],
  ]
  for (const [path, expected] of cases) expect((await ask(path, { token })).json, path).toEqual(expected)
})

test('a connection that sends a heap of requests at once is cut', async () => {
  const { ask, port } = await startLan()
  const socket = connect(port, '127.0.0.1').on('error', () => undefined)
  // Reading and discarding the answers lets the socket reach its close event. All 400 requests go
  // out in one write, far beyond the 16 that may queue behind an answer.
  socket.resume().write(`GET / HTTP/1.1\r\nHost: 127.0.0.1:${port}\r\n\r\n`.repeat(400))
  await new Promise((closed) => socket.once('close', closed))
  // Requests cut off with their connection do not reach the limiter, so the address still has
  // budget left.
  expect((await ask('/')).outcome).toBe('200')
})

test('a failing route answers 500 and the server goes on', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  const { ask, token, repo } = await startLan()
  // Without its table the macro query throws inside the handler.
  repo.db.exec('DROP TABLE macros')
  expect((await ask('/macros', { token })).outcome).toBe('500 internal')
  expect((await ask('/pair', { body: '{"pin":"123456' })).outcome).toBe('400 invalid_json')
  // Exactly one entry, from the missing table. The broken pairing body must not be logged, since
  // the parser's error would quote the PIN.
  expect(log).toHaveBeenCalledExactlyOnceWith('[remote] handler error', expect.any(Error))
})

describe('event streams', () => {
  test('begin with the state and the running order as last published, and follow both', async () => {
    const { ask, listen, token, remote, controller } = await startLan()
    // Read once before the change, so that an answer kept from this request would show up as stale
    // below.
    await ask('/state', { token })
    controller.setPlaylist([{ id: 'new', title: 'Perché', slides: [slide()] }])
    remote.broadcast('items', controller.items)
    expect((await ask('/state', { token })).json.items).toEqual(controller.items)

    const { events } = await listen('/events', { token })
    // A blank line ends an event in the stream format, so the text must arrive escaped.
    controller.dispatch({ type: 'setMessage', text: 'Two\n\nlines' })
    remote.broadcast('items', [])
    // The first two events are the greeting, and the other two follow the message and the new
    // running order.
    await expect.poll(() => events.map(({ name }) => name)).toEqual(['state', 'items', 'state', 'items'])
    expect(events[1]?.data).toEqual(controller.items)
    expect(events[2]?.data.layers).toEqual(controller.state().layers)
  })

  test('a device keeps its three newest, the server holds fifty, and a closed one frees its place', async () => {
    const { ask, listen, token, ipc } = await startLan()
    const own: Listener[] = []
    for (let count = 0; count < 4; count++) own.push(await listen('/events', { token }))
    // The fourth stream pushes out the oldest of the same device.
    await expect.poll(() => own.map(({ ended }) => ended)).toEqual([true, false, false, false])

    // Each further stream needs a key of its own, since with a shared one the limit of three would
    // end older streams before the server filled up.
    const newKey = async () => ({ token: (await ipc('remote-create-api-key', '')).token })
    // Three streams are still open, and 47 more make fifty.
    for (let count = 3; count < 50; count++) await listen('/events', await newKey())
    const late = await newKey()
    expect((await ask('/events', late)).outcome).toBe('503 too_many_clients')
    own[1]?.response.destroy()
    // Polled because the server learns of the closed connection a little later.
    await expect.poll(async () => (await listen('/events', late)).response.statusCode).toBe(200)
  })

  test('a reader that has stalled is owed only the newest state and running order', async () => {
    const { listen, token, remote } = await startLan()
    const { response, events } = await listen('/events', { token })
    response.pause()
    // 200 states of about 200 kB come to some 40 MB, more than the socket buffers take in, so the
    // server has to hold events back.
    const filler = 'x'.repeat(200_000)
    for (let rev = 1; rev <= 200; rev++) {
      remote.broadcast('state', { rev, filler })
      remote.broadcast('items', { rev })
    }
    response.resume()
    const newest = (event: string) => events.findLast(({ name }) => name === event)?.data.rev
    await expect.poll(() => [newest('state'), newest('items')], { timeout: 20_000 }).toEqual([200, 200])
    // Some 400 events were broadcast. Fewer than ten arriving means that newer ones replaced those
    // still waiting.
    expect(events.length).toBeLessThan(10)
  })

  test('revoking cuts a device off at once: its stalled stream, its half-sent command and its token', async () => {
    const { ask, listen, token, device, port, ipc, remote, repo, controller } = await startLan()
    // Belongs to another device and has to outlive the first revocation.
    const other = await listen('/events', { token: (await ipc('remote-create-api-key', '')).token })
    const stalled = await listen('/events', { token })
    stalled.response.pause()
    // About 8 MB left unread, so the stream has data pending when its device is revoked.
    remote.broadcast('items', 'x'.repeat(8_000_000))

    const found = vi.spyOn(repo, 'findDeviceByTokenHash')
    const headers = { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' }
    const command = request({ host: '127.0.0.1', port, path: '/cmd/next', method: 'POST', headers })
    command.write('{')
    // Waits until the token has been looked up. The revocation then falls between that check and
    // the end of the body.
    await expect.poll(() => found.mock.calls.length).toBe(1)

    expect(await ipc('remote-revoke-device', device.id)).toHaveLength(1)
    remote.broadcast('state', {})
    // The body is complete only now, and the token that was valid when the request began no longer
    // counts.
    expect(await once(command.end('}'), 'response')).toMatchObject([{ statusCode: 401 }])
    expect(controller.snapshotState.preview).toBeNull()
    expect((await ask('/state', { token })).outcome).toBe('401 unauthorized')
    // The client notices the end of the stream only once it reads again.
    stalled.response.resume()
    await expect.poll(() => stalled.ended, { timeout: 20_000 }).toBe(true)
    expect(other.ended).toBe(false)
    await ipc('remote-revoke-all')
    await expect.poll(() => other.ended).toBe(true)
  })

  test('stopping waits for neither a stream nor half a request', async () => {
    const { token, port, remote } = await startLan()
    const half = connect(port, '127.0.0.1').on('error', () => undefined)
    half.write('GET / HTTP/1.1\r\nHo')
    const stream = await send(port, '/events', { token })
    stream.on('error', () => undefined)
    // Would hang until the test timed out if stopping waited for either connection to finish.
    await remote.stop()
    await expect(send(port, '/')).rejects.toThrow('ECONNREFUSED')
  })
})

// Only Linux has further loopback addresses.
const isLinux = process.platform === 'linux'

test.runIf(isLinux)('without the LAN option the server listens on 127.0.0.1 alone', async () => {
  const { port } = await startLan()
  await expect(once(connect(port, '127.0.0.2'), 'connect')).rejects.toThrow('ECONNREFUSED')
})

test.runIf(isLinux)('one address cannot hoard connections, and gets back those that it closes', async () => {
  const { port, ask } = await startLan()
  const hostile = { localAddress: '127.0.0.2' }
  const hoard = Array.from({ length: MAX_CONNECTIONS_PER_ADDRESS }, () =>
    connect({ port, host: '127.0.0.1', ...hostile }),
  )
  await Promise.all(hoard.map((socket) => once(socket, 'connect')))
  // The connection may be cut before, during or after the request is written, so the error takes
  // different forms.
  await expect(ask('/', hostile)).rejects.toThrow(/ECONNRESET|EPIPE|socket hang up/)
  // The limit is kept for each address, so another one still gets through.
  expect((await ask('/', { localAddress: '127.0.0.3' })).outcome).toBe('200')
  for (const socket of hoard) socket.destroy()
  // The places come free only when the server has seen the sockets close, hence the polling.
  await expect.poll(async () => (await ask('/', hostile)).outcome, { timeout: 20_000 }).toBe('200')
})
