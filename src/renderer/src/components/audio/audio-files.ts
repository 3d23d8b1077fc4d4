/*
 * Turns the store's media items into a map of the audio files by hash, which the audio components
 * share for name lookups and for listing.
 */
import type { MediaRecord } from '#core/library/media.ts'
import { oncePer } from '#core/once-per.ts'
import { useStore } from '../../store/state.ts'

export type AudioFiles = ReadonlyMap<string, MediaRecord>

/**
 * A selector that built a new map on each call would look like a change to the store hook every
 * time.
 */
const byHash = oncePer(
  (items: readonly MediaRecord[]): AudioFiles =>
    new Map(items.filter(({ kind }) => kind === 'audio').map((file) => [file.hash, file])),
)

/** In the library's order. */
export const useAudioFiles = (): AudioFiles => useStore(({ mediaItems }) => byHash(mediaItems))
