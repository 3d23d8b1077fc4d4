import type { MediaRecord } from '#core/media.ts'
import { useStore } from '../../store/state.ts'
import { weakMemo } from '../../utils/weak-memo.ts'

/** By hash, in the library's order. */
export const audioFilesOf = weakMemo(
  (items: readonly MediaRecord[]): ReadonlyMap<string, MediaRecord> =>
    new Map(items.filter(({ kind }) => kind === 'audio').map((file) => [file.hash, file])),
)

export const useAudioFiles = () => useStore((state) => audioFilesOf(state.mediaItems))
