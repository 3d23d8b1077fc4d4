// Keys in fields and lists. They take the page's events and React's alike.
import { hasOpenModal } from './modal-stack.ts'
import type { KeyPress } from './shortcuts.ts'

type KeyEvent = KeyPress & Pick<KeyboardEvent, 'target' | 'repeat' | 'preventDefault'>

const NON_TEXT_INPUTS = new Set([
  'checkbox',
  'radio',
  'range',
  'button',
  'submit',
  'reset',
  'color',
  'file',
  'image',
])
const TYPING_CONTEXT = 'textarea, select, [contenteditable=""], [contenteditable="true"], [role="textbox"]'

const isTextInput = (target: EventTarget | null) =>
  target instanceof HTMLInputElement && !NON_TEXT_INPUTS.has(target.type)

/** Whether keys pressed there are typing. */
export function isEditableTarget(target: EventTarget | null): boolean {
  if (!(target instanceof Element)) return false
  if (target instanceof HTMLElement && target.isContentEditable) return true
  return target instanceof HTMLInputElement ? isTextInput(target) : target.closest(TYPING_CONTEXT) !== null
}

export function isDeleteKey({
  key,
  target,
  repeat,
  shiftKey,
  metaKey,
  ctrlKey,
  altKey,
}: Omit<KeyEvent, 'preventDefault'>): boolean {
  if (key !== 'Backspace' && key !== 'Delete') return false
  return !(repeat || shiftKey || metaKey || ctrlKey || altKey || hasOpenModal() || isEditableTarget(target))
}

/** A row's key handler; `askToDelete` opens the confirmation. */
export const deleteOnKey =
  (askToDelete: () => void) =>
  (event: KeyEvent): void => {
    if (!isDeleteKey(event)) return
    event.preventDefault()
    askToDelete()
  }

/** A form's key handler: saving is the Save button or Mod+S, never a stray Enter. */
export function preventImplicitSubmit(event: KeyEvent): void {
  if (event.key === 'Enter' && !event.metaKey && !event.ctrlKey && isTextInput(event.target))
    event.preventDefault()
}

export const isSaveKey = ({ key, metaKey, ctrlKey, altKey, shiftKey }: KeyPress): boolean =>
  (metaKey || ctrlKey) && !altKey && !shiftKey && key.toLowerCase() === 's'
