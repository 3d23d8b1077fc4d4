import type { ServiceItem } from '#core/running-order/service-item.ts'
import { sameValue } from '#core/same-value.ts'
import { refreshSongSlides } from '#core/songs/arrangement.ts'
import type { Song } from '#core/songs/song.ts'
import { mergeById, restoreById } from '../utils/data/by-id.ts'
import { serialQueue } from '../utils/data/serial-queue.ts'
import { songPreviewItem } from '../utils/library/items.ts'
import { indexSongs } from '../utils/library/song-search.ts'
import { persist } from './persist.ts'
import { setSongsReadAhead, syncPlaylist } from './publish.ts'
import { mapServiceItems, reorderServiceItems } from './running-order.ts'
import { getState, setState } from './state.ts'
import { reportFailure } from './toasts.ts'

const SLICE = 200

/** One request at a time: a thousand deletions sent at once would make Next wait behind them. */
const inOrder = serialQueue()
let writes = 0
let reading: Promise<void> | null = null
let readAgain = false

function write<T>(request: () => Promise<T>): Promise<T> {
  writes++
  return inOrder(request)
}

function writeEach<T>(records: readonly T[], request: (record: T) => Promise<unknown>): Promise<boolean> {
  const all = write(async () => {
    for (const record of records) await request(record)
  })
  return persist(all, reloadSongs)
}

/** A library preview follows its song: a click on one of its cards would else add the old words. */
function setSongs(songs: Song[]): void {
  setState({ songs })
  const { previewItem } = getState()
  if (!previewItem?.songId) return
  const song = songs.find(({ id }) => id === previewItem.songId)
  const current = song ? songPreviewItem(song) : null
  if (!sameValue(current, previewItem)) setState({ previewItem: current })
}

/** One answer with thousands of songs would make Next wait behind it. */
async function readInSlices(ids: string[]): Promise<Song[]> {
  const songs: Song[] = []
  for (let start = 0; start < ids.length; start += SLICE) {
    const slice = await window.api.getSongs(ids.slice(start, start + SLICE))
    // Else the first search would fold them all in one go.
    indexSongs(slice)
    songs.push(...slice)
  }
  return songs
}

async function readUntilCurrent(): Promise<void> {
  for (;;) {
    readAgain = false
    const seen = writes
    const songs = await inOrder(async () => readInSlices(await window.api.getSongIds()))
    // An answer from before a write would bring the song's old text back.
    if (seen !== writes || readAgain) continue
    setSongsReadAhead([])
    return setSongs(songs)
  }
}

/** Rejects when the library cannot be read. Overlapping reads are joined. */
export function readSongs(): Promise<void> {
  readAgain = true
  reading ??= readUntilCurrent().finally(() => (reading = null))
  return reading
}

export async function reloadSongs(): Promise<void> {
  try {
    await readSongs()
    // The footers may have changed.
    void syncPlaylist()
  } catch (error) {
    reportFailure('Failed to reload songs:', error, 'errors.reloadSongsFailed')
  }
}

const showSongs = (incoming: readonly Song[]) => setSongs(mergeById(getState().songs, incoming))

/** True once it is stored. */
export function addSong(song: Song): Promise<boolean> {
  showSongs([song])
  return writeEach([song], (record) => window.api.upsertSong(record))
}

/** Answers how many were stored; rejects when the batch was refused. */
export async function importSongs(incoming: Song[]): Promise<number> {
  if (incoming.length === 0) return 0
  showSongs(incoming)
  try {
    return await write(() => window.api.importSongs(incoming))
  } finally {
    await reloadSongs()
  }
}

/** True once it is stored. The items made from the song follow it, and go back when the save fails. */
export async function updateSong(song: Song): Promise<boolean> {
  const oldSlides = getState().songs.find(({ id }) => id === song.id)?.slides ?? []
  const saved = addSong(song)
  const before = new Map<ServiceItem['slides'], ServiceItem>()
  mapServiceItems((item) => {
    if (item.songId !== song.id) return item
    const slides = [...refreshSongSlides(item.slides, oldSlides, song.slides)]
    before.set(slides, item)
    return { ...item, title: song.title, slides }
  })
  if (await saved) return true
  mapServiceItems((item) => {
    const old = before.get(item.slides)
    return old ? { ...item, title: old.title, slides: old.slides } : item
  })
  return false
}

/** Also removes the items made from them. Those come back when the deletion fails. */
export function deleteSongs(ids: readonly string[]): { deleted: Promise<boolean>; undo: () => void } {
  const doomed = new Set<string | undefined>(ids)
  const isDoomed = (item: ServiceItem) => doomed.has(item.songId)
  const { songs, serviceItems, previewItem } = getState()
  const removed = songs.filter(({ id }) => doomed.has(id))
  const hadItems = serviceItems.some(isDoomed)

  setState({
    songs: songs.filter(({ id }) => !doomed.has(id)),
    previewItem: previewItem && isDoomed(previewItem) ? null : previewItem,
  })
  if (hadItems) reorderServiceItems(serviceItems.filter((item) => !isDoomed(item)))
  function restoreItems() {
    if (hadItems) reorderServiceItems(restoreById(getState().serviceItems, serviceItems, isDoomed))
  }
  const deleted = writeEach(removed, ({ id }) => window.api.deleteSong(id))
  void deleted.then((stored) => stored || restoreItems())

  function undo() {
    const present = new Set(getState().songs.map(({ id }) => id))
    const missing = removed.filter(({ id }) => !present.has(id))
    showSongs(missing)
    void writeEach(missing, (song) => window.api.upsertSong(song))
    restoreItems()
  }
  return { deleted, undo }
}
