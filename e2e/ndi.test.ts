/*
 * Checks NDI output from both sides: with a real runtime and receiver, in a separate process with
 * a network of its own, and without a runtime, inside the running program. The two have opposite
 * needs, so each test skips itself, with the reason, where its condition is not met.
 */
import { join } from 'node:path'
import { expect } from 'vitest'
import { output } from '#core/outputs/outputs.fixture.ts'
import { test } from './fixture.ts'
import { outputStates, saveOutputs } from './hall.ts'
import { inOwnNetwork, whyNoNdi } from './ndi/own-network.ts'

test('a real receiver gets the slide, black and alpha, is counted, and loses a removed source', async ({
  skip,
}) => {
  const obstacle = whyNoNdi()
  if (obstacle) skip(obstacle)
  // The module named here runs in the other process, and its answer comes back as parsed JSON.
  expect(await inOwnNetwork(join(import.meta.dirname, 'ndi', 'service.ts'))).toEqual({
    exitCode: 0,
    errors: [],
  })
})

test('without a runtime an NDI output says so, once, and the projector is unaffected', async ({
  program,
  skip,
}) => {
  // Must come before the probe, which may itself write to the log.
  expect(program.log, 'nothing is looked for before it is wanted').not.toContain('[ndi]')
  if (await program.operator.evaluate(() => window.api.outputsProbeNdi())) skip('an NDI runtime is installed')
  await saveOutputs(program, [output('main'), output('stream', { target: 'ndi' })])
  expect(await outputStates(program)).toEqual(['hidden', 'ndi-unavailable'])
  // Matches all such lines, so a message that is repeated would make the list longer and fail.
  await expect
    .poll(() => program.log.match(/\[ndi].*/g))
    .toEqual(['[ndi] not available: no NDI runtime is installed'])
})
