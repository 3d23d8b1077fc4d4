/**
 * Writes key names joined by "+" as the labels of the user's platform, with IS_MAC choosing the
 * table by default. The typeof check lets the module load where no navigator exists, which counts
 * as not a Mac.
 */
export const IS_MAC =
  typeof navigator !== 'undefined' && /Mac|iPhone|iPad/.test(navigator.platform || navigator.userAgent)

const EVERYWHERE = {
  Escape: 'Esc',
  ArrowLeft: '←',
  ArrowRight: '→',
  ArrowUp: '↑',
  ArrowDown: '↓',
  PageUp: 'PgUp',
  PageDown: 'PgDn',
}
const ON_MAC: Record<string, string> = {
  ...EVERYWHERE,
  Mod: '⌘',
  Cmd: '⌘',
  Meta: '⌘',
  Ctrl: '⌃',
  Alt: '⌥',
  Option: '⌥',
  Shift: '⇧',
  Enter: '⏎',
  Space: '␣',
  Backspace: '⌫',
  Tab: '⇥',
}
const ELSEWHERE: Record<string, string> = { ...EVERYWHERE, Mod: 'Ctrl', Cmd: 'Ctrl', Meta: 'Win' }

/** "Mod+N" as the platform writes it: ⌘N or Ctrl+N. */
export function formatShortcut(shortcut: string, mac = IS_MAC): string {
  const labels = mac ? ON_MAC : ELSEWHERE
  // A name without a label keeps its spelling, except that a single letter is capitalised: "Shift
  // + z" gives ⇧Z or Shift+Z.
  return shortcut
    .split('+')
    .map((name) => name.trim())
    .filter(Boolean)
    .map((name) => labels[name] ?? (name.length === 1 ? name.toUpperCase() : name))
    .join(mac ? '' : '+')
}
