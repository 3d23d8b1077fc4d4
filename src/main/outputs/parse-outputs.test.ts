/*
 * Pins down how a raw output list is treated: a wrong structure throws, a wrong field is repaired,
 * and a browser key survives under strict conditions. The tables send partial entries through
 * `parse` and compare the result with a default output. The last test parses twice, since a key
 * can be kept only against the list that issued it.
 */
import { expect, test } from 'vitest'
import { DEFAULT_NDI_OPTIONS, isBrowserToken, type OutputConfig } from '#core/outputs/config.ts'
import { DEFAULT_LOWER_THIRD_LOOK, DEFAULT_STAGE_LOOK, defaultLook } from '#core/outputs/look.ts'
import { output } from '#core/outputs/outputs.fixture.ts'
import { parseOutputs } from './parse-outputs.ts'

/**
 * The fallback name shows the index, so an entry without a usable name becomes "No. 0".
 */
const parse = (raw: unknown, previous?: OutputConfig[]) =>
  parseOutputs(raw, (index) => `No. ${index}`, previous)
/**
 * A look is compared as a whole, so each row starts from the default one.
 */
const look = (patch: object) => ({ look: { ...defaultLook(), ...patch } })
const lowerHalf = { x: 0, y: 540, w: 1920, h: 540 }
const small = { width: 1280, height: 720 }

// In the last row the null would be refused as well; the duplicate is reported because entries are
// checked in order.
test.each([
  [{}, 'Invalid output list'],
  [[], 'Invalid output list'],
  [Array.from({ length: 9 }, (_, index) => ({ id: `o${index}` })), 'Invalid output list'],
  [[{ id: 'a' }, []], 'Invalid output'],
  [[{ id: '../etc' }], 'Invalid output id'],
  [[{ id: 'a' }, { id: 'a' }, null], 'Duplicate output id'],
])('refuses list %#', (raw, message) => {
  expect(() => parse(raw)).toThrow(new Error(message))
})

// Each row holds what is sent and the fields in which the result then differs from the default
// output. An empty difference means that everything sent fell back or was dropped.
test.each<[sent: object, difference: object]>([
  [
    { name: '  ', kind: 'nope', target: 'fax', resolution: { width: 7, height: 7 }, displayId: '7', x: 1 },
    {},
  ],
  [
    { name: ' Left ', displayId: -7, enabled: false },
    { name: 'Left', displayId: -7, enabled: false },
  ],
  [{ name: 'x'.repeat(70), displayId: 1.5, enabled: 0 }, { name: 'x'.repeat(60) }],
  [
    { target: 'ndi', resolution: small },
    { target: 'ndi', resolution: small, ndi: DEFAULT_NDI_OPTIONS },
  ],
  [{ ndi: { sourceName: ' A ', fps: 60, alpha: true } }, { ndi: { sourceName: 'A', fps: 60, alpha: true } }],
  [{ ndi: { fps: '60', alpha: 1 } }, { ndi: DEFAULT_NDI_OPTIONS }],
  [
    {
      look: {
        layers: { background: false, slide: 0 },
        themeOverrideId: '../x',
        mask: { ...lowerHalf, y: '540' },
      },
    },
    look({ layers: { ...defaultLook().layers, background: false }, mask: lowerHalf }),
  ],
  [{ look: { mask: { ...lowerHalf, x: { valueOf: 1, toString: 1 } } } }, {}],
  [{ kind: 'lowerThird' }, { kind: 'lowerThird', ...look({ lowerThird: DEFAULT_LOWER_THIRD_LOOK }) }],
  [
    { kind: 'stage', look: 7 },
    { kind: 'stage', ...look({ stage: DEFAULT_STAGE_LOOK }) },
  ],
  [
    { look: { stage: { showNotes: false, timerId: '../x', layout: 'stacked', showClock: 'no' } } },
    look({ stage: { ...DEFAULT_STAGE_LOOK, showNotes: false, layout: 'stacked' } }),
  ],
])('repairs %j', (sent, difference) => {
  const parsed = parse([{ id: 'a', ...sent }])
  expect(parsed).toStrictEqual([{ ...output('a', { name: 'No. 0' }), ...difference }])
  // Parsing a repaired list again must change nothing, or each save would alter the outputs.
  expect(parse(parsed)).toStrictEqual(parsed)
})

test('a browser key stays only when the output that it was issued to sends it back', () => {
  const source = (id: string, token: string) => ({ id, target: 'browser', browser: { token, alpha: true } })
  const forged = 'A'.repeat(43)
  // Nothing was issued before this call, so even the key sent here is replaced.
  const issued = parse([source('a', forged)])
  const key = issued[0]?.browser?.token ?? ''
  const keyAfter = (entry: object) => parse([entry], issued)[0]?.browser?.token

  expect(keyAfter(source('a', key))).toBe(key)
  // Another target does not cost the key, as long as the browser options are sent along.
  expect(keyAfter({ ...source('a', key), target: 'display' })).toBe(key)
  // An empty key, a forged one and the key of another output must each lead to a new one.
  const fresh = [key, ...[source('a', ''), source('a', forged), source('b', key)].map(keyAfter)]
  expect(fresh.every(isBrowserToken)).toBe(true)
  // Five different values: the forged key, the issued one and three new ones.
  expect(new Set([forged, ...fresh]).size).toBe(5)
})
