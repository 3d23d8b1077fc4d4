import { create } from 'zustand'

interface ListNotes {
  /** The last thing said to assistive technology. */
  announcement: string
  /** The row to show once the list is drawn with the change. */
  reveal: { id: string; focus: boolean } | null
}

/** Outside the panel, which is made afresh with each workspace: a toast's Undo outlives it. */
export const useListNotes = create<ListNotes>(() => ({ announcement: '', reveal: null }))

export const announce = (announcement: string): void => useListNotes.setState({ announcement })

export const revealRow = (id: string, focus = false): void => useListNotes.setState({ reveal: { id, focus } })
