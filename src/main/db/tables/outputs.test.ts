/*
 * Checks that output settings survive storage and that incomplete rows are repaired on reading.
 * Complete outputs must come back exactly as saved. Rows inserted by raw SQL stand for older or
 * damaged data and must gain defaults without losing what they do hold.
 */
import { expect, test } from 'vitest'
import { defaultOutput, type OutputConfig } from '#core/outputs/config.ts'
import { DEFAULT_LOWER_THIRD_LOOK, DEFAULT_STAGE_LOOK, defaultLook } from '#core/outputs/look.ts'
import { openTestLibrary } from '../library.fixture.ts'

const output = (more: Partial<OutputConfig>): OutputConfig => ({ ...defaultOutput('Main'), ...more })

test('the first output is made once', () => {
  const { repo } = openTestLibrary()
  const first = defaultOutput('Principale')
  expect(repo.ensureOutputs(() => first)).toEqual([first])
  // A stored output exists by now, so this second default must not be used.
  expect(repo.ensureOutputs(() => defaultOutput('Other'))).toEqual([first])
})

test('outputs read back in order with their looks and the options of every target', () => {
  const { repo } = openTestLibrary()
  const { layers } = defaultLook()
  const look = {
    layers: { ...layers, timer: false },
    themeOverrideId: 't',
    mask: { x: 0, y: 700, w: 1920, h: 380 },
  }
  // The display id is the largest unsigned 32-bit number, which a signed 32-bit integer could not
  // hold. Between them the three outputs cover a display, browser options and NDI options, and
  // each kind of look.
  const outputs = [
    output({ displayId: 4_294_967_295, browser: { token: 'k'.repeat(43), alpha: true } }),
    output({
      kind: 'stage',
      enabled: false,
      look: { ...look, stage: { ...DEFAULT_STAGE_LOOK, layout: 'stacked' } },
    }),
    output({
      kind: 'lowerThird',
      target: 'ndi',
      resolution: { width: 1280, height: 720 },
      ndi: { sourceName: 'Lyrics', fps: 50, alpha: true },
      look: { ...look, lowerThird: DEFAULT_LOWER_THIRD_LOOK },
    }),
  ]
  repo.replaceOutputs(outputs)
  expect(repo.listOutputs()).toStrictEqual(outputs)
})

test('old and damaged rows get their defaults, and a missing browser key is made once', () => {
  const { db, repo } = openTestLibrary()
  // The first row has one layer setting and no target options. The second has a look that is not
  // valid JSON and a browser target without a token.
  db.exec(`INSERT INTO outputs VALUES
    ('old', 0, 'Main', 'stage', 42, 1, '{"layers":{"timer":false}}', 't', '{}'),
    ('web', 1, 'Main', 'audience', NULL, 1, '{ damaged', 't', '{"target":"browser"}')`)
  const { layers, ...look } = defaultLook()
  const read = repo.listOutputs()
  // The stored timer layer stays off while every other layer takes its default. The token is
  // random, so only its form is compared.
  expect(read).toStrictEqual([
    output({
      id: 'old',
      kind: 'stage',
      displayId: 42,
      look: { ...look, layers: { ...layers, timer: false }, stage: DEFAULT_STAGE_LOOK },
    }),
    output({
      id: 'web',
      target: 'browser',
      browser: { token: expect.stringMatching(/^[\w-]{43}$/) as string, alpha: false },
    }),
  ])
  // An equal second read proves that the new token was stored and not made again.
  expect(repo.listOutputs()).toEqual(read)
})
