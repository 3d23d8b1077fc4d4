/*
 * Mounts the song editor while the store says it is open, and loads its code at the first opening.
 */
import { lazy } from 'react'
import { closeSongEditor } from '../../store/panels.ts'
import { useStore } from '../../store/state.ts'

const SongEditor = lazy(async () => ({ default: (await import('./song-editor.tsx')).SongEditor }))

export function SongEditorOverlay() {
  const open = useStore((state) => state.songEditorOpen)
  const songId = useStore((state) => state.songEditorId)
  // The key gives another song a fresh editor instead of the old draft.
  return open ? <SongEditor key={songId} songId={songId} onClose={closeSongEditor} /> : null
}
