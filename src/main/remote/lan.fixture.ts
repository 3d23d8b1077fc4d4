/*
 * Sets up the LAN server for a test, with clients to question it. `registerLan` builds the module
 * and keeps its IPC handlers within reach; `startLan` goes on to start the server, creates a key
 * and binds the clients to the port. Both clients rest on `send`: `ask` reads an answer to its
 * end, while `listen` collects events from a response that stays open.
 */
import { once } from 'node:events'
import { mkdirSync, writeFileSync } from 'node:fs'
import { type IncomingMessage, request, type RequestOptions } from 'node:http'
import { dirname, join } from 'node:path'
import { text } from 'node:stream/consumers'
import { onTestFinished, vi } from 'vitest'
import type { RequestChannel, Requests } from '#bridge/channels.ts'
import { item } from '#core/show/fixtures/running-order.ts'
import { translator } from '#i18n/index.ts'
import { openTestLibrary, slide } from '../db/library.fixture.ts'
import { registerRemoteIpc, type RemoteContext } from '../ipc/remote.ts'
import { PresentationController } from '../presentation/controller.ts'
import { freePort } from '../support/free-port.fixture.ts'

export const MEDIA_HASH = 'a'.repeat(64)

/**
 * All of these land in one directory, which serves as both the renderer and the LAN folder. In the
 * picture each byte is the digit of its own offset, so a range can be read off the answer: bytes 2
 * to 4 are "234".
 */
const FILES = {
  'remote.js': 'remote()',
  'remote.css': '',
  'stage.js': 'stage()',
  'stage.css': '',
  'browser-output.html': '<html><head><script src="./assets/page.js"></script></head></html>',
  'assets/page.js': 'page()',
  'picture.svg': '0123456789',
}

export { freePort }

export interface Call extends Pick<RequestOptions, 'method' | 'localAddress' | 'setHost'> {
  token?: string
  /** Makes it a POST: a text goes as it is, anything else as JSON. */
  body?: unknown
  headers?: Record<string, string | string[]>
}

/** Answers as soon as the headers are there. */
export async function send(port: number, path: string, call: Call = {}): Promise<IncomingMessage> {
  // What remains in `options` is spread after the defaults, so a call can name another method. Its
  // own headers come last and can replace the token or the content type.
  const { token, body, headers, ...options } = call
  const sent = request({
    host: '127.0.0.1',
    port,
    path,
    agent: false,
    method: body === undefined ? 'GET' : 'POST',
    ...options,
    headers: {
      ...(token && { Authorization: `Bearer ${token}` }),
      ...(body !== undefined && { 'Content-Type': 'application/json' }),
      ...headers,
    },
  })
  // Without a body, `JSON.stringify` gives undefined and the request ends empty. A text is not
  // encoded, which lets a test send broken JSON.
  sent.end(typeof body === 'string' ? body : JSON.stringify(body))
  const [response] = (await once(sent, 'response')) as [IncomingMessage]
  // `once` rejects on an error only until the response is there. A later one, as when the server
  // cuts the connection, would be thrown for want of a listener.
  sent.on('error', () => undefined)
  return response
}

export async function ask(port: number, path: string, call?: Call) {
  const response = await send(port, path, call)
  const body = await text(response)
  // For a page, a file or an empty body `json` is an empty object, so `json.error` can be read
  // without a check.
  const isJson = body && response.headers['content-type'] === 'application/json; charset=utf-8'
  const json = (isJson ? JSON.parse(body) : {}) as Record<string, unknown>
  const { statusCode: status, headers } = response
  /** "409 nothing-in-preview", or "200". */
  const outcome = typeof json.error === 'string' ? `${status} ${json.error}` : String(status)
  return { headers, body, json, outcome }
}

export interface Listener {
  response: IncomingMessage
  ended: boolean
  events: { name: string; data: Record<string, unknown> }[]
}

export async function listen(port: number, path: string, call?: Call): Promise<Listener> {
  const response = await send(port, path, call)
  const stream: Listener = { response, ended: false, events: [] }
  let rest = ''
  response.setEncoding('utf8').on('data', (chunk: string) => {
    // A chunk may end in the middle of an event. Only blocks closed by a blank line are parsed;
    // the tail waits in `rest` for the next chunk.
    const blocks = (rest + chunk).split('\n\n')
    rest = blocks.pop() ?? ''
    // A ping does not match the pattern, gets an empty name and is left out.
    for (const [, name = '', data = ''] of blocks.map(
      (block) => /^event: (\w+)\ndata: (.+)$/.exec(block) ?? [],
    ))
      if (name) stream.events.push({ name, data: JSON.parse(data) as Record<string, unknown> })
  })
  // A connection that is cut off raises an error before it closes. `ended` turns true on either
  // kind of end.
  response.on('error', () => undefined).on('close', () => (stream.ended = true))
  return stream
}

/** The remote module around a real library and a real show of two items, on a clock that the test moves. */
export function registerLan(overrides: Partial<RemoteContext> = {}) {
  const { repo, dir } = openTestLibrary()
  for (const [name, content] of Object.entries(FILES)) {
    mkdirSync(dirname(join(dir, name)), { recursive: true })
    writeFileSync(join(dir, name), content)
  }
  const controller = new PresentationController({
    themes: () => ({ themes: [], activeThemeId: null }),
    videoOnBlack: () => 'pause',
  })
  // Items a and b both hold slides s0, s1 and s2, so a slide id alone does not tell which item is
  // meant.
  controller.setPlaylist(
    ['a', 'b'].map((id) =>
      item(
        id,
        [0, 1, 2].map((page) => slide({ id: `s${page}` })),
      ),
    ),
  )
  const handlers = new Map<string, (...args: unknown[]) => unknown>()
  // Time stands still until a test changes `now`, so a time limit can be passed without waiting.
  const clock = { now: 1_000_000 }
  const notify = vi.fn()
  const outputs = { update: vi.fn() }
  const control = registerRemoteIpc(
    {
      repo,
      controller,
      notify,
      outputs,
      storageReady: Promise.resolve(),
      handle: (channel, handler) => handlers.set(channel, handler),
      mainWindow: () => ({ isDestroyed: () => false }) as ReturnType<RemoteContext['mainWindow']>,
      quitting: () => false,
      mainLocale: () => 'fr',
      mainT: () => translator('fr'),
      runningOrder: () => [...controller.items],
      media: { resolve: (hash) => (hash === MEDIA_HASH ? join(dir, 'picture.svg') : null) },
      fonts: { resolve: () => null },
      runIntent(intent) {
        const { error } = controller.dispatch(intent)
        return error ? { ok: false, error } : { ok: true }
      },
      ...overrides,
    },
    { runMacroById: () => ({ ok: false, error: 'unknown-macro' }) },
    { rendererDir: dir, lanDir: dir },
    () => clock.now,
  )
  controller.onChange((state) => control.remote.broadcast('state', state))
  // The hooks belong to the running test, so this function has to be called from within one.
  onTestFinished(() => control.remote.stop())
  onTestFinished(() => control.osc.stop())

  // Calls the handler directly, without a window. A channel that was never registered answers
  // undefined instead of failing.
  const ipc = async <C extends RequestChannel>(channel: C, ...args: unknown[]) =>
    (await handlers.get(channel)?.(...args)) as ReturnType<Requests[C]>
  return { ...control, repo, dir, controller, clock, notify, outputs, ipc }
}

/** With the server running, and the token of an API key. */
export async function startLan(overrides?: Partial<RemoteContext>) {
  const lan = registerLan(overrides)
  // Port 0 lets the system pick a free port, so test files can run side by side.
  const { port } = await lan.remote.start(0, false)
  const { token, device } = await lan.ipc('remote-create-api-key', 'Panel')
  return {
    ...lan,
    port,
    token,
    device,
    ask: (path: string, call?: Call) => ask(port, path, call),
    listen: (path: string, call?: Call) => listen(port, path, call),
    // The PIN is read at each call, so a renewed one is picked up. `more` can replace it, to try a
    // wrong one.
    pair: (more: object = {}) => ask(port, '/pair', { body: { pin: lan.remote.status().pin, ...more } }),
  }
}
