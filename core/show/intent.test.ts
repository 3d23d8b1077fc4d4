/*
 * Feeds raw values to `parseIntent` in three groups: intents that must come back as they were,
 * malformed ones that must give null, and payloads that are accepted but brought into range.
 */
import { expect, test } from 'vitest'
import { parseIntent } from './intent.ts'

test.each([
  [{ type: 'take' }],
  [{ type: 'videoPause' }],
  [{ type: 'black' }],
  [{ type: 'black', on: false }],
  [{ type: 'selectPreview', itemId: 'a', slideIndex: 100_000 }],
  [{ type: 'clearLayer', layer: 'props' }],
  [{ type: 'setMessage', text: null }],
  [{ type: 'propToggle', id: 'a' }],
  [{ type: 'propSet', id: 'a', on: false }],
  [{ type: 'timerStart', id: 'a' }],
  [{ type: 'timerUpdate', id: 'a', timer: { name: '', mode: 'countup', durationMs: 0, targetTime: null } }],
])('%j keeps its payload and nothing else, least of all the sender’s clock', (intent) => {
  // Strict equality tells a missing key from an undefined one, so `black` without `on` must come
  // back without that key.
  expect(parseIntent({ ...intent, now: 5, other: 1 })).toStrictEqual(intent)
})

test('what is malformed is refused', () => {
  const malformed = [
    null,
    'take',
    { type: 'constructor' },
    { type: 'black', on: 'yes' },
    { type: 'setMessage' },
    { type: 'clearLayer', layer: '__proto__' },
    { type: 'setTransition', transition: 'fade' },
    { type: 'timerCreate', id: 'a', timer: { mode: 'countdown' } },
    { type: 'timerShow', id: '' },
    { type: 'propSet', id: 'a' },
    { type: 'selectPreview', itemId: '../etc', slideIndex: 0 },
    ...[100_001, -1, 1.5].map((slideIndex) => ({ type: 'selectPreview', itemId: 'a', slideIndex })),
    ...[86_400_001, -1, Number.NaN].map((ms) => ({ type: 'videoSeek', ms })),
  ]
  // The filter keeps each input that parses to an intent, so an empty list means that all were
  // refused, and a failure shows the very inputs that got through.
  expect(malformed.filter(parseIntent)).toEqual([])
})

// The last column is the wanted value: 12.6 rounds to 13, 600 blanks are cut to 500 but not
// trimmed, and a wipe that is given 'in' falls back to 'right'.
test.each([
  ['videoSeek', 'ms', 12.6, 13],
  ['setStageMessage', 'text', ' '.repeat(600), ' '.repeat(500)],
  ['setTransition', 'transition', { kind: 'push' }, { kind: 'push', ms: 400, direction: 'left' }],
  [
    'setTransition',
    'transition',
    { kind: 'wipe', direction: 'in' },
    { kind: 'wipe', ms: 400, direction: 'right' },
  ],
  ['setTransition', 'transition', { kind: 'cut', ms: 900 }, { kind: 'cut', ms: 0 }],
  [
    'setTransition',
    'transition',
    { kind: 'spin', ms: 9000, direction: 'up' },
    { kind: 'crossfade', ms: 5000 },
  ],
])('%s is normalised (%#)', (type, field, raw, value) => {
  expect(parseIntent({ type, [field]: raw })).toStrictEqual({ type, [field]: value })
})
