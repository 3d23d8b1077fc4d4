/*
 * Puts each key press to both `liveShortcutFor` and `groupShortcutFor`, so that a key with a
 * meaning in one is shown to have none in the other.
 */
import { expect, test } from 'vitest'
import { groupShortcutFor, liveShortcutFor } from './shortcuts.ts'

test.each([
  [' ', 'next'],
  ['PageUp', 'prev'],
  ['Alt+ ', null],
  ['Meta+Enter', null],
  ['Escape', null],
  ['Shift+Escape', 'clear'],
  ['Ctrl+F5', null],
  ['B', 'black'],
  ['Shift+B', { kind: 'bridge' }],
  ['Shift+M', 'focusMessage'],
  ['Ctrl+K', 'search'],
  ['Meta+n', 'newSong'],
  ['Meta+Shift+n', null],
  ['Shift+3', { kind: 'verse', n: 3 }],
  ['0', null],
  ['c', { kind: 'chorus' }],
  ['Meta+c', null],
  ['p', { kind: 'pre-chorus' }],
])('"%s" means %j and nothing else', (keys, meaning) => {
  // The key comes last: `Alt+ ` splits into `Alt` and a space.
  const held = keys.split('+')
  const [shiftKey, metaKey, ctrlKey, altKey] = ['Shift', 'Meta', 'Ctrl', 'Alt'].map((name) =>
    held.includes(name),
  )
  const press = {
    key: held.at(-1)!,
    shiftKey: shiftKey!,
    metaKey: metaKey!,
    ctrlKey: ctrlKey!,
    altKey: altKey!,
  }
  // Nulls are filtered out, so a press that both functions claimed would leave two entries and
  // fail.
  expect([liveShortcutFor(press), groupShortcutFor(press)].filter(Boolean)).toEqual(meaning ? [meaning] : [])
})
