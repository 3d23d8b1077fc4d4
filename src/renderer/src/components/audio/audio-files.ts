import type { MediaRecord } from '#core/library/media.ts'
import { useStore } from '../../store/state.ts'
import { createWeakMemo } from '../../utils/data/weak-memo.ts'

export type AudioFiles = ReadonlyMap<string, MediaRecord>

const memo = createWeakMemo<AudioFiles>()

const byHash = (items: readonly MediaRecord[]): AudioFiles =>
  new Map(items.filter(({ kind }) => kind === 'audio').map((file) => [file.hash, file]))

/** In the library's order. */
export const useAudioFiles = (): AudioFiles =>
  useStore(({ mediaItems }) => memo(mediaItems, [], () => byHash(mediaItems)))
