import type { Slots } from '../shell/slots.ts'
import { SongEditorOverlay } from './song-editor-overlay.tsx'

export const slots: Slots = { overlays: { songEditor: SongEditorOverlay } }
