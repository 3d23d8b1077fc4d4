/*
 * Remembers what had the focus in the grid when the editor opened and gives it back on closing.
 * Two refs carry this from one run of the effect to the next without causing a render.
 */
import { type RefObject, useLayoutEffect, useRef } from 'react'
import { getState } from '../../store/state.ts'
import { isKeyboardFocused, restoreFocus } from '../../utils/input/focus-modality.ts'

/** When the editor closes, the focus goes back to what opened it in the grid, or else to the edited theme's card. */
export function useFocusMemory(
  grid: RefObject<HTMLElement | null>,
  open: boolean,
  themeId: string | null,
): void {
  const opener = useRef<{ element: Element; keyboard: boolean }>(null)
  const edited = useRef<{ id: string | null }>(null)

  useLayoutEffect(() => {
    const focused = document.activeElement
    if (open) {
      edited.current = { id: themeId }
      // A change of theme while the focus is inside the editor keeps the earlier opener. Focus
      // anywhere else, such as on the header, forgets it.
      if (focused && grid.current?.contains(focused)) {
        opener.current = { element: focused, keyboard: isKeyboardFocused(focused) }
      } else if (!focused?.closest('[data-theme-editor]')) opener.current = null
      return
    }
    // Both are cleared before any return, so one closing is answered once. On a first run with the
    // editor closed there is nothing to restore.
    const [last, from] = [edited.current, opener.current]
    edited.current = opener.current = null
    if (!last || getState().mode !== 'themes') return
    // An opener that has left the page, such as a button drawn only for a time, gives way to the
    // theme's card. If that is gone too, nothing is focused.
    if (from?.element.isConnected) restoreFocus(from.element, from.keyboard)
    else grid.current?.querySelector<HTMLElement>(`[data-theme-card="${last.id}"]`)?.focus()
  }, [grid, open, themeId])
}
