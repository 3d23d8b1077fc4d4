/*
 * Passes the platform flag explicitly, so both spellings are checked whatever machine runs the
 * tests.
 */
import { expect, test } from 'vitest'
import { formatShortcut } from './format-shortcut.ts'

test.for([
  ['Mod+Shift+z', '⌘⇧Z', 'Ctrl+Shift+Z'],
  ['Shift + Escape', '⇧Esc', 'Shift+Esc'],
  ['Alt+Enter', '⌥⏎', 'Alt+Enter'],
  ['Meta+ArrowUp', '⌘↑', 'Win+↑'],
  ['Space', '␣', 'Space'],
  ['Home', 'Home', 'Home'],
  ['Mod++', '⌘', 'Ctrl'],
] as const)('%s is %s on macOS and %s elsewhere', ([keys, mac, elsewhere]) => {
  expect([formatShortcut(keys, true), formatShortcut(keys, false)]).toEqual([mac, elsewhere])
})
