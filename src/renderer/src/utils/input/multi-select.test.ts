/*
 * Checks `selectClick` alone, on five rows `a` to `e`: each case gives the picks and anchor before
 * a click, and those expected after it.
 */
import { expect, test } from 'vitest'
import { selectClick } from './multi-select.ts'

// The picked rows are written as their letters, the anchor after a bar.
test.each([
  ['|b', 'Mod', 'd', null, 'bd|d'],
  ['bd|d', 'Mod', 'b', null, 'd|b'],
  ['|c', 'Mod', 'c', null, 'c|c'],
  ['|e', 'Mod', 'c', 'a', 'ac|c'],
  ['|d', 'Shift', 'a', null, 'abcd|d'],
  ['bcde|b', 'Shift', 'c', 'e', 'bc|b'],
  ['|e', 'Shift', 'c', 'gone', 'cde|e'],
  ['|', 'Shift', 'c', null, 'c|c'],
  ['a|a', 'Shift', 'gone', null, 'a|a'],
])('from %s, %s+click on %s with %s highlighted gives %s', (before, key, id, current, after) => {
  // Nothing before the bar splits into an empty list, so `|b` is an anchor without picks.
  const [ids = '', anchor] = before.split('|')
  const keys = { shiftKey: key === 'Shift', metaKey: false, ctrlKey: key === 'Mod' }
  const picked = selectClick(
    'abcde'.split(''),
    { ids: ids.split(''), anchor: anchor || null },
    id,
    keys,
    current,
  )
  // Picks are compared in order: `bcde|b` with Shift+`c` shrinks to `bc|b`.
  expect(`${picked.ids.join('')}|${picked.anchor}`).toBe(after)
})
