/*
 * These tests drive the remote-control handlers by channel name through the ipc function of a LAN
 * fixture, and compare the answers with the show state, the intents and the listeners that result.
 * Commands are checked from their payload down to the intent, or down to what is live and what is
 * cued. Songs that the operator window must present run on a fake clock, since their answers hang
 * on a timeout. The network tests open real sockets on free ports, to see the order of queued
 * changes and the errors of a port in use.
 */
import { createSocket } from 'node:dgram'
import { once } from 'node:events'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { refName } from '#core/show/fixtures/running-order.ts'
import type { Intent } from '#core/show/intent.ts'
import { freePort, registerLan, startLan } from '../remote/lan.fixture.ts'
import { REMOTE_PRESENT_TIMEOUT_MS } from '../remote/present-requests.ts'

// Runs after a failed test too, so the fake clock of the song test cannot leak into tests that
// wait for real sockets.
afterEach(() => void vi.useRealTimers())

test('commands become their intents', async () => {
  // Records each intent and accepts it, so the comparison at the end sees what the commands turned
  // into and no show is needed.
  const runIntent = vi.fn((_intent: Intent) => ({ ok: true }) as const)
  const { ipc } = registerLan({ runIntent })
  // Each row is a command, its payload and the expected intent. The first row has a field that its
  // intent drops, and the last one has its text trimmed.
  const cases: [string, object, Intent][] = [
    ['toggle-black', { on: true }, { type: 'black' }],
    ['black', { on: false }, { type: 'black', on: false }],
    ['clear', {}, { type: 'clearAll' }],
    ['clear-layer', { layer: 'timer' }, { type: 'clearLayer', layer: 'timer' }],
    ['prop', { id: 'p' }, { type: 'propToggle', id: 'p' }],
    ['prop', { id: 'p', on: false }, { type: 'propSet', id: 'p', on: false }],
    ['timer-pause', { id: 't' }, { type: 'timerPause', id: 't' }],
    ['set-stage-message', { text: ' Hi ' }, { type: 'setStageMessage', text: 'Hi' }],
  ]
  for (const [cmd, payload] of cases) await ipc('control-command', cmd, payload)
  expect(await ipc('control-command', 42)).toEqual({ ok: false, error: 'invalid-intent' })
  expect(await ipc('control-command', 'macro', { id: 'm' })).toEqual({ ok: false, error: 'unknown-macro' })
  // Each call holds one argument, so flattening gives the plain list of intents. The equality also
  // proves that the number 42 and the unknown macro added no intent.
  expect(runIntent.mock.calls.flat()).toEqual(cases.map(([, , intent]) => intent))
})

test('selecting takes only a named slide while live, or a position that asks for it', async () => {
  const { ipc, controller } = registerLan()
  // The steps build on each other, so their order matters. The expected text gives the answer, the
  // slide on the program and the cued one, where b1 is the slide at index 1 of item b. The refused
  // steps must leave "b0 live, a1 cued" as it was. In the last step b2 is live and also cued, as
  // there is no slide behind it to cue next.
  const steps: [string, object, string][] = [
    ['select', { itemId: 'a', slideId: 's1' }, 'ok, null off air, a1 cued'],
    ['select-index', { item: 1, live: true }, 'ok, b0 off air, b1 cued'],
    ['go-live', {}, 'ok, b0 live, b1 cued'],
    ['select', { itemId: 'a' }, 'ok, b0 live, a0 cued'],
    ['select-index', { item: 0, slide: 1 }, 'ok, b0 live, a1 cued'],
    ['select', { itemId: 'b', slideId: 'gone' }, 'unknown-slide, b0 live, a1 cued'],
    ['select-index', { item: 1, slide: 3, live: true }, 'unknown-slide, b0 live, a1 cued'],
    ['select-index', { item: 2, live: true }, 'unknown-slide, b0 live, a1 cued'],
    ['select', { itemId: 'b', slideId: 's2' }, 'ok, b2 live, b2 cued'],
  ]
  for (const [cmd, payload, expected] of steps) {
    const result = await ipc('control-command', cmd, payload)
    const { program, preview, isLive } = controller.snapshotState
    const air = `${refName(program)} ${isLive ? 'live' : 'off air'}`
    // One string for answer and state makes a failing step show all of it at once.
    expect(`${result.ok ? 'ok' : result.error}, ${air}, ${refName(preview)} cued`).toBe(expected)
  }
})

test("a song waits for the operator window's own answer, but no longer than eight seconds", async () => {
  const { ipc, notify } = registerLan()
  vi.useFakeTimers()
  // The fake clock is already in place here, so the timeouts of all four requests run on it. They
  // are sent without waiting, because none can be answered yet.
  const answers = ['a', 'b', 'c', 'd'].map((songId) => ipc('control-command', 'present-song', { songId }))
  // Stops one millisecond short of the limit: all four requests must still be open, and the
  // answers below come just in time.
  await vi.advanceTimersByTimeAsync(REMOTE_PRESENT_TIMEOUT_MS - 1)
  const second = { requestId: 2, cmd: 'present-song', payload: { songId: 'b' } }
  expect(notify).toHaveBeenNthCalledWith(2, 'remote-command', second)
  // The answers arrive in the order 3, 2, 1, so each must find its request by its id. An error
  // text of 100 characters is cut to 40, and an "ok" that is not the boolean true counts as a
  // generic failure.
  await ipc('remote-command-result', 3, { error: 'x'.repeat(100) })
  await ipc('remote-command-result', 2, { ok: 'yes' })
  await ipc('remote-command-result', 1, { ok: true })
  // This last millisecond ends request 4 as not ready. The answer that follows comes too late and
  // must change nothing.
  await vi.advanceTimersByTimeAsync(1)
  await ipc('remote-command-result', 4, { ok: true })
  const errors = ['generic', 'x'.repeat(40), 'not-ready']
  expect(await Promise.all(answers)).toEqual([{ ok: true }, ...errors.map((error) => ({ ok: false, error }))])

  // Without a window there is nobody to ask. The clock is still fake and no longer moved, so this
  // answer must come without a timeout.
  const closed = registerLan({ mainWindow: () => null })
  expect(await closed.ipc('control-command', 'present-song', { songId: 'a' })).toMatchObject({ ok: false })
})

test('every status tells the stored LAN option, and switching it off during a start closes both listeners', async () => {
  const { ipc, repo, remote, osc, outputs, browserBaseUrls } = registerLan()
  const port = await freePort()
  // Written straight to the store, without the channel that changes it, to show that a stopped
  // server still reports the stored option.
  repo.saveAppSettings({ remoteLan: true })
  expect(await ipc('remote-status')).toEqual({ enabled: false, port: 0, urls: [], lan: true })
  expect(browserBaseUrls()).toEqual([])

  // All three are sent before the first has finished. The start is queued first and succeeds, then
  // the LAN change starts the server again on the same port, with the loopback address alone. Web
  // server and OSC can share one port number because one listens on TCP and the other on UDP.
  const [started] = await Promise.all([
    ipc('remote-start', port),
    ipc('osc-configure', { enabled: true, port }),
    ipc('remote-set-lan', false),
  ])
  expect(started).toMatchObject({ enabled: true, port })
  expect(remote.status()).toMatchObject({ port, lan: false, urls: [`http://127.0.0.1:${port}`] })
  expect(osc.status()).toEqual({ enabled: true, port, lan: false })
  expect(browserBaseUrls()).toEqual([`http://127.0.0.1:${port}`])
  await ipc('remote-stop')
  expect(await ipc('remote-set-lan', true)).toMatchObject({ enabled: false, lan: true })
  // One update for each queued change: the start, the two LAN changes and the stop. Asking for the
  // status and configuring OSC add none.
  expect(outputs.update).toHaveBeenCalledTimes(4)
})

test('a port that is taken is a status with the reason, which OSC keeps until it starts', async () => {
  const { port } = await startLan()
  const taken = createSocket('udp4').bind(0, '127.0.0.1')
  onTestFinished(() => void taken.close())
  // Binding is asynchronous, and the socket has no address to read before it listens.
  await once(taken, 'listening')
  const { ipc } = registerLan()
  const inUse = { enabled: false, lan: false, error: expect.stringContaining('EADDRINUSE') as string }

  expect(await ipc('remote-start', port)).toEqual({ ...inUse, port: 0, urls: [] })
  await ipc('osc-configure', { enabled: true, port: taken.address().port })
  // The refused request must leave no trace: the status below still shows the earlier port with
  // its reason, and "enabled" stays on.
  expect((await ipc('osc-configure', { enabled: false, port: 80 })).error).toBe('invalid port (1024–65535)')
  expect(await ipc('osc-status')).toEqual({ ...inUse, port: taken.address().port })
  // Gives a port alone, so OSC starts because the earlier request to enable it was kept. The
  // number is in use by the web server, but on TCP, which leaves it free for UDP.
  expect(await ipc('osc-configure', { port })).toEqual({ enabled: true, port, lan: false })
})

test('names, scopes and ids from the page are checked', async () => {
  const { ipc } = registerLan()
  // A name of blanks is trimmed to nothing and falls back to the default name.
  expect((await ipc('remote-create-api-key', '   ')).device).toMatchObject({ name: 'API', lastIp: null })
  await expect(ipc('remote-new-pin', 'admin')).rejects.toThrow('Invalid remote scope')
  await expect(ipc('remote-revoke-device', '../x')).rejects.toThrow('Invalid device id')
})
