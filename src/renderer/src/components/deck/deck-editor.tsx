/*
 * Edits one deck as a draft in a full-size dialog. The draft starts from the stored deck or a new
 * one, and after that the name field and the workbench change it through one dispatch to the
 * editor reducer. Saving writes the draft to the library through useDraftSave, whose saved copy
 * also decides whether the dialog counts as dirty.
 */
import { type KeyboardEvent, useReducer, useState } from 'react'
import { DECK_LIMITS } from '#core/limits.ts'
import { useT } from '../../i18n.tsx'
import { saveDeck } from '../../store/decks.ts'
import { addAndCue } from '../../store/running-order.ts'
import { getState } from '../../store/state.ts'
import { notify } from '../../store/toasts.ts'
import { Input, Modal, ModalCloseButton, SaveButton } from '../../ui/index.ts'
import { useDraftSave } from '../../utils/hooks/use-draft-save.ts'
import { deckToServiceItem } from '../../utils/library/items.ts'
import { newDeck } from './defaults.ts'
import { editorReducer } from './editor-reducer.ts'
import { initEditor } from './editor-state.ts'
import { Workbench } from './workbench.tsx'

interface DeckEditorProps {
  /** Null, or a deck that the library does not hold, opens a new one. */
  deckId: string | null
  slideId: string | null
  /** A new deck joins the running order when it is first saved. */
  appendOnSave: boolean
  onClose: () => void
}

const storedDeck = (id: string | null) => getState().decks.find((deck) => deck.id === id)

function leaveOnKey(event: KeyboardEvent<HTMLInputElement>) {
  // Shift+Escape is left to other handlers. While an input method is composing, Enter and Escape
  // belong to it and must not end the field.
  const leaves = event.key === 'Enter' || (event.key === 'Escape' && !event.shiftKey)
  if (!leaves || event.nativeEvent.isComposing) return
  event.preventDefault()
  event.currentTarget.blur()
}

export function DeckEditor({ deckId, slideId, appendOnSave, onClose }: DeckEditorProps) {
  const t = useT()
  // Held in state so that a later render neither makes a second new deck with another id nor picks
  // up a changed library copy.
  const [opening] = useState(
    () => storedDeck(deckId) ?? newDeck(t('decks.newName'), t('deckEditor.newTitle')),
  )
  // The initial state is computed on every render, but React uses it on the first one alone; a new
  // deckId or slideId takes effect only through a remount.
  const [state, dispatch] = useReducer(editorReducer, initEditor(opening, slideId))
  const { deck } = state

  const { saved, saving, save } = useDraftSave(deck, onClose, async () => {
    // Read before saveDeck: once the library holds the deck, it would no longer count as new and
    // would not join the running order.
    const isNew = !storedDeck(deck.id)
    // The stored copy gets the trimmed name, or the untitled one if nothing is left; the draft
    // itself is not changed here.
    const stored = await saveDeck({ ...deck, name: deck.name.trim() || t('decks.untitled') })
    if (!stored) return false
    notify(t('deckEditor.saved'), 'success')
    // Not awaited, so the save is reported as done without waiting for the running order.
    if (isNew && appendOnSave) void addAndCue(deckToServiceItem(stored))
    return true
  })

  return (
    <Modal
      open
      size="full"
      icon="slides"
      dirty={deck !== saved}
      saving={saving}
      onClose={onClose}
      onSave={save}
      bodyClassName="overflow-clip p-0"
      title={
        <Input
          value={deck.name}
          maxLength={DECK_LIMITS.name}
          aria-label={t('decks.name')}
          placeholder={t('decks.untitled')}
          onChange={(event) => dispatch({ type: 'setName', name: event.target.value })}
          onKeyDown={leaveOnKey}
          className="-ml-1 max-w-xl border-transparent bg-transparent px-2 text-title focus:bg-field"
        />
      }
      footer={
        <>
          <p className="line-clamp-2 min-w-0 flex-1 text-2xs text-ink-3">{t('deckEditor.footerHint')}</p>
          <ModalCloseButton />
          <SaveButton busy={saving} onClick={save} />
        </>
      }
    >
      <Workbench state={state} dispatch={dispatch} />
    </Modal>
  )
}
