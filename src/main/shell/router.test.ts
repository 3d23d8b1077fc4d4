/*
 * Exercises the request router's sender check and its closing, with plain objects in place of
 * Electron's events. `fromOperator` is a request that passes the check, and each refused case
 * changes one thing about it or about the router. The handlers are spies or promises under the
 * test's control, so a test can tell a refusal from an answer.
 */
import { resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import { expect, test, vi } from 'vitest'
import { type RequestEvent, RequestRouter } from './router.ts'

const location = { devUrl: null, rendererDir: resolve('/app/renderer') }
const url = pathToFileURL(resolve('/app/renderer/index.html')).href
const fromOperator: RequestEvent = { sender: { id: 1 }, senderFrame: { url, parent: null } }

/**
 * The leading `undefined` is what a window that is not open looks like, and the check has to step
 * over it to reach window 1.
 */
function trusting(destroyed = false) {
  const router = new RequestRouter()
  router.configureIpcTrust({ location, senders: () => [undefined, { id: 1, isDestroyed: () => destroyed }] })
  return router
}

test.each<[string, RequestRouter, Partial<RequestEvent>]>([
  ['before trust is configured', new RequestRouter(), {}],
  ['from a destroyed window', trusting(true), {}],
  ['from another window', trusting(), { sender: { id: 2 } }],
  ['without a frame', trusting(), { senderFrame: null }],
  ['from a nested frame', trusting(), { senderFrame: { url, parent: {} } }],
  ['from a foreign page', trusting(), { senderFrame: { url: 'https://example.org/', parent: null } }],
])('a request %s is refused before its handler runs', async (_, router, event) => {
  using warn = vi.spyOn(console, 'warn').mockReturnValue()
  const handler = vi.fn(() => [])
  router.handle('get-songs', handler)
  await expect(router.answer('get-songs', { ...fromOperator, ...event }, [])).rejects.toThrow(
    'IPC sender rejected',
  )
  // The rejection alone would not show that the handler was skipped, as it could have run first.
  expect(handler).not.toHaveBeenCalled()
  expect(warn.mock.calls[0]?.[0]).toBe('[ipc] rejected "get-songs" from untrusted sender')
})

// `outputs-get` never settles by itself, so nothing but `close` can end the wait for it.
test('closing refuses new requests and those that still wait, but not the installation that caused it', async () => {
  const router = trusting()
  const installed = Promise.withResolvers<boolean>()
  router.handle('get-songs', () => [])
  router.handle('outputs-get', () => new Promise<never>(() => {}))
  router.handle('updater-install', () => installed.promise)
  // Both handlers have been called by the time `close` runs, since `answer` has no await before it
  // calls them.
  const waiting = router.answer('outputs-get', fromOperator, [])
  const installing = router.answer('updater-install', fromOperator, [])

  router.close()
  await expect(waiting).rejects.toThrow('quitting')
  await expect(router.answer('get-songs', fromOperator, [])).rejects.toThrow('quitting')
  installed.resolve(true)
  expect(await installing).toBe(true)
})
