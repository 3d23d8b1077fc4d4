// What a key press means for the show. The window's key handler carries it out.
import type { LayerName } from '#core/show/snapshot.ts'
import type { GroupJump } from '#core/songs/groups.ts'

export type KeyPress = Pick<KeyboardEvent, 'key' | 'shiftKey' | 'metaKey' | 'ctrlKey' | 'altKey'>

/** The one key that tooltips and key caps show for each action. */
export const SHORTCUT_KEYS = {
  next: 'Space',
  prev: 'ArrowLeft',
  first: 'Home',
  last: 'End',
  take: 'Enter',
  black: 'B',
  clear: 'Shift+Esc',
  standby: 'F8',
  clearSlide: 'F1',
  clearMedia: 'F2',
  clearBackground: 'F3',
  clearMessage: 'F4',
  clearProps: 'F6',
  clearTimer: 'F7',
  focusMessage: 'M',
  newSong: 'Mod+N',
  search: 'Mod+K',
} as const

export type LiveShortcut = keyof typeof SHORTCUT_KEYS

export const CLEAR_LAYER_FOR = {
  clearSlide: 'slide',
  clearMedia: 'media',
  clearBackground: 'background',
  clearMessage: 'message',
  clearProps: 'props',
  clearTimer: 'timer',
} as const satisfies Partial<Record<LiveShortcut, LayerName>>

/** The field under the monitors that `focusMessage` goes to. */
export const DOCK_MESSAGE_INPUT_ID = 'dock-message-input'

/** Both pairs of arrows and the page keys, whichever a presentation clicker sends. */
const PLAIN_KEYS = new Map<string, LiveShortcut>([
  [' ', 'next'],
  ['arrowright', 'next'],
  ['arrowdown', 'next'],
  ['pagedown', 'next'],
  ['arrowleft', 'prev'],
  ['arrowup', 'prev'],
  ['pageup', 'prev'],
  ['home', 'first'],
  ['end', 'last'],
  ['enter', 'take'],
  ['m', 'focusMessage'],
  ['f1', 'clearSlide'],
  ['f2', 'clearMedia'],
  ['f3', 'clearBackground'],
  ['f4', 'clearMessage'],
  ['f5', 'clear'],
  ['f6', 'clearProps'],
  ['f7', 'clearTimer'],
  ['f8', 'standby'],
])

const MOD_KEYS = new Map<string, LiveShortcut>([
  ['n', 'newSong'],
  ['k', 'search'],
])

export function liveShortcutFor({ key, shiftKey, metaKey, ctrlKey, altKey }: KeyPress): LiveShortcut | null {
  if (altKey) return null
  const name = key.toLowerCase()
  if (metaKey || ctrlKey) return shiftKey ? null : (MOD_KEYS.get(name) ?? null)
  if (name === 'b') return shiftKey ? null : 'black'
  // A stray Escape must never empty the screens.
  if (name === 'escape') return shiftKey ? 'clear' : null
  return PLAIN_KEYS.get(name) ?? null
}

export function groupShortcutFor({ key, shiftKey, metaKey, ctrlKey, altKey }: KeyPress): GroupJump | null {
  if (metaKey || ctrlKey || altKey) return null
  // Some layouts need Shift for the digits.
  if (/^[1-9]$/.test(key)) return { kind: 'verse', n: Number(key) }
  const name = key.toLowerCase()
  if (shiftKey) return name === 'b' ? { kind: 'bridge' } : null
  if (name === 'c') return { kind: 'chorus' }
  return name === 'p' ? { kind: 'pre-chorus' } : null
}

export const repeatsWhenHeld = (action: LiveShortcut): boolean => action === 'next' || action === 'prev'
