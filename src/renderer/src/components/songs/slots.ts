/*
 * Plugs the song library into the shell's library sections and the song editor and arrangement
 * overlays into its overlays.
 */
import type { Slots } from '../shell/slots.ts'
import { ArrangementOverlay } from './arrangement-button.tsx'
import { SongEditorOverlay } from './song-editor-overlay.tsx'
import { SongLibrary } from './song-library.tsx'

export const slots: Slots = {
  librarySections: { songs: SongLibrary },
  overlays: { songEditor: SongEditorOverlay, arrangement: ArrangementOverlay },
}
