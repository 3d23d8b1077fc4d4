import { oncePer } from '#core/once-per.ts'
import type { PlaylistItem } from '#core/running-order/playlist.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { standbyPlaylistItem } from '#core/running-order/standby.ts'
import { sameValue } from '#core/same-value.ts'
import { copyrightFooter, songFooterLabels } from '#core/songs/copyright.ts'
import type { SongExtras } from '#core/songs/song.ts'
import { domMeasureText } from '#render/text/measure.ts'
import { buildPlaylist } from '../utils/library/build-playlist.ts'
import { whenLoaded } from './first-load.ts'
import { getState, setState, storeT } from './state.ts'
import { reportFailure } from './toasts.ts'

let mayPublish = false
/** Null when the last list was refused, so that the next one is sent whatever it holds. */
let lastSent: PlaylistItem[] | null = null
let sending: Promise<void> | null = null
/** Only these page numbers mean anything to the main process. */
let accepted: readonly PlaylistItem[] = []

/** They stand in for the library until that has been read. */
let songsReadAhead: SongExtras[] = []
export const setSongsReadAhead = (songs: SongExtras[]): void => void (songsReadAhead = songs)

const songsById = oncePer((songs: SongExtras[]) => new Map(songs.map((song) => [song.id, song])))

export function paginateRunningOrder(serviceItems = getState().serviceItems): PlaylistItem[] {
  const state = getState()
  const t = storeT()
  const labels = songFooterLabels(t)
  const songOf = ({ type, songId }: ServiceItem) =>
    type === 'song' && songId
      ? (songsById(state.songs).get(songId) ?? songsById(songsReadAhead).get(songId))
      : undefined
  const items = buildPlaylist(serviceItems, state.presentationThemes, state.activeThemeId, domMeasureText, {
    placement: state.copyrightSlides,
    scriptureReference: state.scriptureReference,
    footerFor: (item) => {
      const song = songOf(item)
      return song ? copyrightFooter(song, state.ccliLicense, labels) : null
    },
    chordSheetFor: (item) => songOf(item)?.chordPro,
  })
  const standby = standbyPlaylistItem(state.standby, state.decks, t('standby.title'))
  return standby ? [...items.filter(({ id }) => id !== standby.id), standby] : items
}

/** Brings `playlist` up to date. What did not change keeps its identity, the whole list included. */
export function rebuildPlaylist(): PlaylistItem[] {
  const before = getState().playlist
  const known = new Map(before.map((entry) => [entry.id, entry]))
  const playlist = paginateRunningOrder().map((entry) => {
    const old = known.get(entry.id)
    return old && sameValue(old, entry) ? old : entry
  })
  if (playlist.length === before.length && playlist.every((entry, index) => entry === before[index]))
    return before
  setState({ playlist })
  return playlist
}

/** The pages at which the operator aims. At the start the rows are shown before these are cut. */
export function shownPlaylist(): PlaylistItem[] {
  const { playlist } = getState()
  return playlist.length > 0 ? playlist : rebuildPlaylist()
}

async function send(playlist: PlaylistItem[]): Promise<void> {
  try {
    await window.api.presentationSetPlaylist(playlist)
    accepted = playlist
  } catch (error) {
    if (lastSent === playlist) lastSent = null
    reportFailure('Failed to publish the running order:', error, 'errors.playlistFailed')
  }
}

/** Before the first load calls this, a list would lack its fonts and footers, or replace a running show by nothing. */
export function startPublishing(): Promise<void> {
  mayPublish = true
  return syncPlaylist()
}

/** Resolves when the main process has answered; never rejects. */
export async function syncPlaylist(): Promise<void> {
  if (!mayPublish) return
  const playlist = rebuildPlaylist()
  if (playlist !== lastSent) {
    lastSent = playlist
    const request: Promise<void> = send(playlist).then(() => {
      if (sending === request) sending = null
    })
    sending = request
  }
  await sending
}

/** The list that the main process holds, once no other is on its way there. */
export async function acceptedPlaylist(): Promise<readonly PlaylistItem[]> {
  await whenLoaded()
  // oxlint-disable-next-line no-unmodified-loop-condition -- the request clears it when it is answered
  while (sending) await sending
  return accepted
}
