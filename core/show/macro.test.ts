/*
 * Pins down what each raw action becomes, and how lenient reading with `parseMacros` differs from
 * strict saving with `parseMacrosInput`.
 */
import { expect, test } from 'vitest'
import { isValidId } from '../ids.ts'
import { macroTimerId, parseMacroAction, parseMacros, parseMacrosInput } from './macro.ts'

const macros = (length: number) => Array.from({ length }, (_, index) => ({ id: `m${index}` }))

test.each([
  [{ type: 'black' }, { type: 'black', on: true }],
  [
    { type: 'prop', id: 'logo', on: false },
    { type: 'prop', id: 'logo', on: false },
  ],
  [
    { type: 'setMessage', text: '  ' },
    { type: 'setMessage', text: null },
  ],
  [{ type: 'setTransition' }, { type: 'setTransition', transition: { kind: 'crossfade', ms: 400 } }],
  [{ type: 'next', now: 5 }, { type: 'next' }],
  [{ type: 'clearLayer', layer: 'nope' }, null],
  [{ type: 'audioPlay', hash: '../x' }, null],
  [{ type: 'timer', presetId: 'a', op: 'explode' }, null],
  [{ type: 'selectPreview', itemId: 'a', slideIndex: 0 }, null],
])('action %j', (raw, action) => {
  expect(parseMacroAction(raw)).toStrictEqual(action)
})

test('bad actions are dropped before the cap', () => {
  // One unknown action is followed by 30 good ones. Dropping it first leaves 20 after the cap;
  // capping first would leave 19.
  const next = Array.from({ length: 30 }, () => ({ type: 'next' }))
  expect(
    parseMacrosInput([{ id: 'm', name: ' Start ', color: 'red', actions: [{ type: 'odd' }, ...next] }]),
  ).toEqual([{ id: 'm', name: 'Start', color: 'slate', actions: next.slice(0, 20) }])
})

test.each([
  ['Invalid macros', 'x', 0],
  ['Invalid macros', macros(51), 50],
  ['Invalid macro', [{ id: '../m' }, { id: 'a' }], 1],
  ['Duplicate macro id', [{ id: 'a' }, { id: 'a' }, null], 1],
])('saving fails with "%s" where reading keeps what it can', (message, raw, kept) => {
  expect(() => parseMacrosInput(raw)).toThrow(new Error(message))
  // What the lenient parser keeps must pass the strict one, or a list that was read could not be
  // saved again. Of 51 macros 50 stay, and of two with the same id one.
  expect(parseMacrosInput(parseMacros(raw))).toHaveLength(kept)
})

test('the timer of the longest preset id still has a valid id', () => {
  // With its prefix the text is 131 characters long before `macroTimerId` cuts it to
  // `MAX_ID_LENGTH`.
  expect(isValidId(macroTimerId('p'.repeat(128)))).toBe(true)
})
