import type { MediaRecord } from '#core/library/media.ts'
import { PLAYLIST_LIMITS } from '#core/limits.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { deleteMedia, loadMedia } from '../../store/media.ts'
import { setPreviewItem } from '../../store/running-order.ts'
import { getState, type StoreState, storeT } from '../../store/state.ts'
import { notify, reportFailure } from '../../store/toasts.ts'
import {
  findMediaItem,
  mediaItemTitle,
  mediaToServiceItem,
  singleMediaHash,
} from '../../utils/library/items.ts'
import type { PictureKind } from './media-thumb.tsx'

export type PictureFile = MediaRecord & { kind: PictureKind }

export const isPicture = (file: MediaRecord): file is PictureFile => file.kind !== 'audio'

export const previewedHash = ({ previewItem }: StoreState): string | null =>
  (previewItem && singleMediaHash(previewItem)) ?? null

/** With one slide too many the main process would refuse the whole running order. */
export function newItemOf(files: readonly MediaRecord[]): ServiceItem {
  const kept = files.slice(0, PLAYLIST_LIMITS.slidesPerItem)
  return mediaToServiceItem(kept, mediaItemTitle(storeT(), kept))
}

/** One file that the running order shows already is not added again. */
export function itemOf(files: readonly MediaRecord[]): ServiceItem {
  const only = files.length === 1 ? files[0] : undefined
  return (only && findMediaItem(getState().serviceItems, only.hash)) ?? newItemOf(files)
}

/** Answers the hashes once they are in the store's list. */
export async function importFiles(kind: PictureKind): Promise<string[]> {
  try {
    const records = await window.api.pickMediaFiles(kind)
    if (records.length === 0) return []
    await loadMedia()
    // Two files with the same content are one file of the library.
    const hashes = [...new Set(records.map(({ hash }) => hash))]
    notify(storeT()('libraryDrawer.media.imported', { count: hashes.length }), 'success')
    return hashes
  } catch (error) {
    reportFailure('Media import failed:', error, 'libraryDrawer.media.importFailed')
    return []
  }
}

/** One toast for the whole batch. */
export async function deleteFiles(hashes: readonly string[]): Promise<void> {
  const outcomes = []
  for (const hash of hashes) {
    const outcome = await deleteMedia(hash)
    if (outcome === 'ok' && previewedHash(getState()) === hash) setPreviewItem(null)
    outcomes.push(outcome)
  }
  const t = storeT()
  const count = outcomes.filter((outcome) => outcome === 'ok').length
  if (outcomes.includes('error')) notify(t('media.deleteFailed'), 'error')
  else if (outcomes.includes('in-use'))
    notify(count > 0 ? t('media.deletedSomeInUse', { count }) : t('media.inUse'), 'error')
  else notify(count > 1 ? t('media.deletedMany', { count }) : t('media.deleted'), 'success')
}
