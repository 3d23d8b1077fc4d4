import type { MouseEvent } from 'react'
import { isKeyboardFocused } from '../../utils/input/focus-modality.ts'

export const MESSAGE_INPUT_ID = 'message-input'

export const focusMessageInput = (): void => document.getElementById(MESSAGE_INPUT_ID)?.focus()

/** For a button that its own press removes: with the focus on the page, a second Enter would be Take. */
export function handFocusToField({ currentTarget }: MouseEvent): void {
  if (isKeyboardFocused(currentTarget)) focusMessageInput()
}
