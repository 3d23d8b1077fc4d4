/*
 * Mounts the deck editor while the store marks it open, and loads its code when it is first shown.
 * The key joins deck and slide ids, so opening another pair starts from a fresh editor state.
 */
import { lazy } from 'react'
import { closeDeckEditor } from '../../store/panels.ts'
import { useStore } from '../../store/state.ts'

const DeckEditor = lazy(async () => ({ default: (await import('./deck-editor.tsx')).DeckEditor }))

export function DeckEditorOverlay() {
  const open = useStore((state) => state.deckEditorOpen)
  const deckId = useStore((state) => state.deckEditorId)
  const slideId = useStore((state) => state.deckEditorSlideId)
  const append = useStore((state) => state.deckEditorTarget === 'append')
  if (!open) return null
  return (
    <DeckEditor
      key={`${deckId}/${slideId}`}
      deckId={deckId}
      slideId={slideId}
      appendOnSave={append}
      onClose={closeDeckEditor}
    />
  )
}
