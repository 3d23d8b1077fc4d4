/*
 * Runs the install handler with a fake updater and records the order of shutdown, install and
 * quit. The rows cover an update that is not ready, a live show, and an installer that accepts,
 * declines or throws.
 */
import { expect, test, vi } from 'vitest'
import type { UpdaterState, UpdaterStatus } from '#core/updates/updater.ts'
import { registerUpdaterIpc } from './updater.ts'

/**
 * An installer can fail by throwing as well as by answering false, and both must end in a quit.
 */
const broken = () => {
  throw new Error('no installer')
}

test.each<[UpdaterState, boolean, () => boolean, boolean, string[]]>([
  ['downloading', false, () => true, false, []],
  ['downloaded', true, () => true, false, []],
  ['downloaded', false, () => true, true, ['shut down', 'install']],
  ['downloaded', false, () => false, false, ['shut down', 'install', 'quit']],
  ['downloaded', false, broken, false, ['shut down', 'install', 'quit']],
])('installing when %s and live is %s (%#)', async (state, live, install, answer, expected) => {
  using _ = vi.spyOn(console, 'error').mockReturnValue()
  const steps: string[] = []
  const handlers = new Map<string, () => unknown>()
  const status = { state } as UpdaterStatus
  registerUpdaterIpc(
    { handle: (channel, handler) => void handlers.set(channel, handler) },
    {
      updater: async () => ({
        status,
        check: async () => status,
        whatsNewSeen() {},
        // The new length of the list is above zero, so the step is noted first and the row's
        // installer then decides the result.
        install: () => steps.push('install') > 0 && install(),
      }),
      isLive: () => live,
      // Notes the step a moment later, so a handler that did not wait for the shutdown would
      // record the install first.
      finalShutdown: () => Promise.resolve().then(() => void steps.push('shut down')),
      quit: () => steps.push('quit'),
      openExternal() {},
    },
  )
  expect(await handlers.get('updater-install')?.()).toBe(answer)
  expect(steps).toEqual(expected)
})
