/*
 * Checks that camera access asks the operator only while the permission is undecided: a denied or
 * restricted status gives false even though the operator would say yes.
 */
import { expect, test } from 'vitest'
import { registerCameraIpc } from './camera.ts'

test.each([
  ['granted', false, true],
  ['not-determined', true, true],
  ['not-determined', false, false],
  ['denied', true, false],
  ['restricted', true, false],
] as const)('with the permission %s and an operator who would say %s: %s', async (status, says, expected) => {
  let ask: (() => unknown) | undefined
  registerCameraIpc(
    { handle: (_channel, handler) => void (ask = handler) },
    { getMediaAccessStatus: () => status, askForMediaAccess: async () => says },
  )
  expect(await ask?.()).toBe(expected)
})
