/*
 * Runs the operator API over a plain event emitter instead of Electron. Its `invoke` answers with
 * its own arguments, so a test can read back which channel a method used and what it sent.
 */
import { EventEmitter } from 'node:events'
import { expect, test, vi } from 'vitest'
import { createOperatorApi } from './operator-api.ts'

const ipc = Object.assign(new EventEmitter(), { invoke: (...request: unknown[]) => Promise.resolve(request) })
const api = createOperatorApi(ipc)

test('every method goes to its channel', async () => {
  const bytes = Uint8Array.of(1)
  // 87 requests and 11 events; a new channel changes one of these numbers.
  expect(Object.keys(api)).toHaveLength(87 + 11)
  expect(await api.outputsProbeNdi()).toEqual(['outputs-probe-ndi'])
  expect(await api.updateBibleInfo('b', { name: 'n' })).toEqual(['bible-update-info', 'b', { name: 'n' }])
  expect(await api.mediaRegisterImage('p', bytes)).toEqual(['media-register-image', { name: 'p', bytes }])
})

test('a subscriber gets the payload alone and leaves without taking the others along', () => {
  const [first, second] = [vi.fn(), vi.fn()]
  const leave = api.onOpenSettings(first)
  api.onOpenSettings(second)
  // The first argument stands in for Electron's event object, which must not reach the callbacks.
  ipc.emit('open-settings', { sender: ipc }, 'updates')
  leave()
  ipc.emit('open-settings', { sender: ipc }, 'fonts')
  expect(first.mock.calls).toEqual([['updates']])
  expect(second.mock.calls).toEqual([['updates'], ['fonts']])
})
