// Each reads the store at the moment of the press: a double click's second half finds the item that the first added.
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { Song } from '#core/songs/song.ts'
import { addAndCue, presentNow, reorderServiceItems } from '../../store/running-order.ts'
import { deleteSongs, importSongs } from '../../store/songs.ts'
import { getState, type StoreState, storeT } from '../../store/state.ts'
import { notify, offerUndo, reportFailure } from '../../store/toasts.ts'
import type { ConfirmFn } from '../../ui/index.ts'
import { findSongItem, songToServiceItem } from '../../utils/library/items.ts'
import type { ImportReport } from './import-issues-dialog.tsx'

const songIdOf = (items: readonly ServiceItem[], itemId: string | undefined) =>
  items.find(({ id }) => id === itemId)?.songId

export const liveSongId = ({ isLive, presentation, serviceItems }: StoreState): string | undefined =>
  isLive ? songIdOf(serviceItems, presentation.program?.itemId) : undefined

export const cuedSongId = ({ presentation, serviceItems }: StoreState): string | undefined =>
  songIdOf(serviceItems, presentation.preview?.itemId)

const itemFor = (song: Song): ServiceItem =>
  findSongItem(getState().serviceItems, song.id) ?? songToServiceItem(song)

export const cueSong = (song: Song): void => void addAndCue(itemFor(song))

export const presentSong = (song: Song): void => void presentNow(itemFor(song))

/** Appends those that are not in the running order yet, in the order given, and cues the first. */
export function cueSongs(ids: readonly string[]): void {
  const { songs, serviceItems } = getState()
  const byId = new Map(songs.map((song) => [song.id, song]))
  const items = ids.flatMap((id) => byId.get(id) ?? []).map(itemFor)
  const added = items.filter((item) => !serviceItems.includes(item))
  if (added.length > 0) reorderServiceItems([...serviceItems, ...added])
  if (items[0]) void addAndCue(items[0])
}

/** True when they have left the list. `title` names the song where it is the only one. */
export async function askAndDeleteSongs(
  confirm: ConfirmFn,
  ids: readonly string[],
  title: string,
): Promise<boolean> {
  const t = storeT()
  const count = ids.length
  const doomed = new Set<string | undefined>(ids)
  function refusedOnAir(): boolean {
    const onAir = doomed.has(liveSongId(getState()))
    if (onAir) notify(t('common.deleteOnAir'), 'error')
    return onAir
  }

  if (refusedOnAir()) return false
  const inService = getState().serviceItems.some(({ songId }) => doomed.has(songId))
  const confirmed = await confirm({
    title:
      count > 1
        ? t('libraryDrawer.songs.deleteManyTitle', { count })
        : t('confirm.deleteTitle', { name: title }),
    description: t(inService ? 'libraryDrawer.songs.deleteBodyInService' : 'libraryDrawer.songs.deleteBody'),
    confirmLabel: t('common.delete'),
  })
  // A phone or the auto-advance may have put one on air while the question was open.
  if (!confirmed || refusedOnAir()) return false

  const { deleted, undo } = deleteSongs(ids)
  const notice =
    count > 1 ? t('libraryDrawer.songs.deletedMany', { count }) : t('libraryDrawer.songs.deleted')
  void deleted.then((stored) => stored && offerUndo(notice, undo))
  return true
}

/** Answers a report only when files were skipped. */
export async function importSongFiles(): Promise<ImportReport | null> {
  try {
    const answer = await window.api.importSongFiles()
    if (!answer) return null
    const { songs, issues } = answer
    const imported = await importSongs(songs)
    if (imported > 0) notify(storeT()('library.importDone', { count: imported }), 'success')
    else if (issues.length === 0) notify(storeT()('library.importNone'), 'error')
    return issues.length > 0 ? { imported, issues } : null
  } catch (error) {
    reportFailure('Song import failed:', error, 'library.importFailed')
    return null
  }
}
