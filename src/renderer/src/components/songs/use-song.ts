import { useMemo } from 'react'
import type { Song } from '#core/songs/song.ts'
import { useStore } from '../../store/state.ts'

/** Searches the library only when that changes, not at every step of the show. */
export function useSong(id: string | null | undefined): Song | undefined {
  const songs = useStore((state) => state.songs)
  return useMemo(() => songs.find((song) => song.id === id), [songs, id])
}
