/*
 * Translates key presses into commands without carrying them out. canvasCommand looks at the
 * selection of the active slide and hands modified keys it does not know to historyCommand, which
 * can also be used alone for undo and redo. The answer is a reducer action, or a copy or typeText
 * command that the caller has to handle itself.
 */
import type { DesignElement } from '#core/decks/design.ts'
import type { EditorAction } from './editor-action.ts'
import { activeSlide, selectedElements, type Snapshot } from './editor-state.ts'

export type KeyPress = Pick<KeyboardEvent, 'key' | 'ctrlKey' | 'metaKey' | 'altKey' | 'shiftKey'>

export type KeyCommand =
  | EditorAction
  | { type: 'copy'; elements: readonly DesignElement[] }
  | { type: 'typeText'; id: string }

const ARROWS: Record<string, [number, number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}
const LARGE_NUDGE = 10

/** Control with Alt is how Windows reports the right Alt key, which types letters. */
const holdsMod = ({ ctrlKey, metaKey, altKey }: KeyPress) => (ctrlKey || metaKey) && !altKey

export function historyCommand(press: KeyPress): EditorAction | null {
  // Lower case, because Shift turns "z" into "Z". Without the modifier this is false and matches
  // neither key.
  const key = holdsMod(press) && press.key.toLowerCase()
  if (key === 'z') return { type: press.shiftKey ? 'redo' : 'undo' }
  return key === 'y' ? { type: 'redo' } : null
}

/** What a key does on the canvas; null leaves it to the dialog. */
export function canvasCommand(
  press: KeyPress,
  state: Snapshot,
  clipboard: readonly DesignElement[],
): KeyCommand | null {
  const { key, shiftKey } = press
  const { elements } = activeSlide(state).design
  const selected = selectedElements(state)
  // Set for exactly one selected element; Tab steps on from it, and Enter needs it to know which
  // text to open.
  const only = selected.length === 1 ? selected[0] : undefined

  if (holdsMod(press)) {
    switch (key.toLowerCase()) {
      case 'd':
        return { type: 'duplicateSelected' }
      case 'c':
        return selected.length > 0 ? { type: 'copy', elements: selected } : null
      case 'v':
        return clipboard.length > 0 ? { type: 'paste', elements: clipboard } : null
      case 'a':
        return { type: 'select', ids: elements.map(({ id }) => id) }
      default:
        // Returns even when the answer is null, so Ctrl+Delete or Ctrl with an arrow never reaches
        // the plain keys below.
        return historyCommand(press)
    }
  }
  if (key === 'Tab') {
    const index = only ? elements.indexOf(only) : -1
    // With three elements, Tab on the last gives 3 % 3 = 0, the first; Shift+Tab on the first
    // gives -1, which at() reads as the last. With no single selection the index is -1, so Tab
    // starts at the first and Shift+Tab at the last. An empty slide yields undefined, and the key
    // is left to the dialog.
    const next = elements.at(shiftKey ? Math.max(index, 0) - 1 : (index + 1) % elements.length)
    return next ? { type: 'select', ids: [next.id] } : null
  }
  // With nothing selected, Escape goes to the dialog; otherwise it first clears the selection.
  if (selected.length === 0) return null
  if (key === 'Delete' || key === 'Backspace') return { type: 'deleteSelected' }
  // Shift+Escape clears the outputs, wherever the focus is.
  if (key === 'Escape' && !shiftKey) return { type: 'select', ids: [] }
  if (key === 'Enter' && only?.kind === 'text') return { type: 'typeText', id: only.id }
  const arrow = ARROWS[key]
  const step = shiftKey ? LARGE_NUDGE : 1
  return arrow ? { type: 'nudge', dx: arrow[0] * step, dy: arrow[1] * step } : null
}
