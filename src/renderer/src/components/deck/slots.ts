/*
 * Hooks the deck library and the deck editor into the shell's slots.
 */
import type { Slots } from '../shell/slots.ts'
import { DeckEditorOverlay } from './deck-editor-overlay.tsx'
import { DeckLibrary } from './deck-library.tsx'

export const slots: Slots = {
  librarySections: { decks: DeckLibrary },
  overlays: { deckEditor: DeckEditorOverlay },
}
