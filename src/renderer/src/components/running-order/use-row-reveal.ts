import { type RefObject, useLayoutEffect } from 'react'
import { useListNotes } from './list-notes.ts'

export const rowButton = (list: Element | null, id: string): HTMLElement | null =>
  list?.querySelector(`[data-row-of="${CSS.escape(id)}"]`) ?? null

/** With its section heading. */
const showRow = (button: HTMLElement | null) => button?.closest('li')?.scrollIntoView({ block: 'nearest' })

/** Keeps in view the row that an edit concerns, and the selected one as it follows the show. */
export function useRowReveal(listRef: RefObject<Element | null>, selectedId: string | null): void {
  useLayoutEffect(() => {
    if (selectedId) showRow(rowButton(listRef.current, selectedId))
  }, [listRef, selectedId])

  const reveal = useListNotes((notes) => notes.reveal)
  useLayoutEffect(() => {
    if (!reveal) return
    useListNotes.setState({ reveal: null })
    const button = rowButton(listRef.current, reveal.id)
    showRow(button)
    if (reveal.focus) button?.focus({ preventScroll: true })
  }, [listRef, reveal])
}
