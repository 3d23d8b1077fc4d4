/*
 * Checks that the NDI probe calls its loader once, remembers success and failure alike, and warns
 * only on failure.
 */
import { afterEach, expect, test, vi } from 'vitest'

afterEach(() => void vi.restoreAllMocks())

function missing(): never {
  throw new Error('Cannot find module')
}

test.each([
  ['a usable', () => ({ send() {} }), true],
  ['a malformed', () => ({ send: 1 }), false],
  ['a missing', missing, false],
])('%s module is tried once', async (_name, loader, usable) => {
  // The probe result lives in a module variable, so each case needs a fresh `module.ts`.
  vi.resetModules()
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { loadNdi, ndiProbeResult } = await import('./module.ts')
  const load = vi.fn<() => unknown>(loader)
  expect(ndiProbeResult()).toBeNull()
  expect([loadNdi(load) !== null, loadNdi(load) !== null, ndiProbeResult()]).toEqual([usable, usable, usable])
  expect([load.mock.calls.length, warn.mock.calls.length]).toEqual([1, usable ? 0 : 1])
})
