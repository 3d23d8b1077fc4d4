/*
 * Turns the typed text into the entries of the palette. Blank text gives the actions; any other
 * gives passages, service rows, songs, media and matching actions, in that order. Each entry
 * carries its own `run`, so the palette needs to know nothing about the kinds. The lists are built
 * from the sources handed in, while `addOrCue` reads the running order only when an entry is run.
 */
import { fold } from '#core/fold.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { MessageKey, Translator } from '../../i18n.tsx'
import { openSettings, openSongEditor, requestLibrarySearch, setMode } from '../../store/panels.ts'
import { addAndCue, selectItem } from '../../store/running-order.ts'
import { clearPresentation, goLive, setBlack } from '../../store/show.ts'
import { getState, type StoreState } from '../../store/state.ts'
import type { IconName } from '../../ui/index.ts'
import { mediaToServiceItem, serviceItemForPreview, songToServiceItem } from '../../utils/library/items.ts'
import { type Passage, passageToServiceItem } from '../../utils/library/passages.ts'
import { type IndexedSong, searchSongs } from '../../utils/library/song-search.ts'

export const GROUP_LABEL = {
  actions: 'palette.actions',
  service: 'palette.service',
  songs: 'palette.songs',
  bible: 'palette.bible',
  media: 'palette.media',
} as const satisfies Record<string, MessageKey>

export interface Entry {
  /**
   * Serves as React key, as part of the DOM id and as the pick. The prefix for each kind keeps a
   * song and a service row with the same id apart.
   */
  id: string
  group: keyof typeof GROUP_LABEL
  icon: IconName
  label: string
  detail?: string | undefined
  run: () => unknown
}

/**
 * `verses` limits the search by words; a reference gives one passage at most.
 */
export const LIMIT = { songs: 8, service: 5, media: 5, verses: 5 }
const MIN_LYRICS_QUERY = 3
const PASSAGE_DETAIL_CHARS = 140

/** A text with a digit is looked up as a reference, any other is searched in the verses' words. */
export const isReference = (text: string): boolean => /\d/.test(text)

export interface Sources extends Pick<StoreState, 'serviceItems' | 'mediaItems' | 'isLive' | 'isBlack'> {
  /**
   * Indexed ahead by the caller, so that a keystroke only has to search.
   */
  songIndex: readonly IndexedSong[]
  t: Translator
}

/** A thing that the running order holds already is cued there. */
const addOrCue = (item: ServiceItem) => addAndCue(serviceItemForPreview(getState().serviceItems, item))

/**
 * Going live is offered only while the show is not live. The label and the effect of the black
 * entry come from the same `isBlack`, so it does what its label says.
 */
function actionEntries({ isLive, isBlack, t }: Sources): Entry[] {
  const action = (id: string, icon: IconName, label: MessageKey, run: () => unknown): Entry => ({
    id: `a-${id}`,
    group: 'actions',
    icon,
    label: t(label),
    run,
  })
  return [
    ...(isLive ? [] : [action('live', 'live', 'palette.goLive', goLive)]),
    action('black', 'black', isBlack ? 'palette.unblack' : 'palette.black', () => setBlack(!isBlack)),
    action('clear', 'eraser', 'palette.clearAll', clearPresentation),
    action('song', 'music', 'palette.newSong', () => openSongEditor(null)),
    action('library', 'search', 'palette.searchLibrary', requestLibrarySearch),
    action('themes', 'palette', 'palette.themes', () => setMode('themes')),
    action('settings', 'settings', 'palette.settings', () => openSettings()),
  ]
}

/**
 * A reference gives a single passage, for which a fixed id is enough; matches by words need one
 * each. A reference may span many verses, so its detail is cut to 140 characters.
 */
function passageEntry(passage: Passage, byReference: boolean): Entry {
  const text = passage.verses.map((verse) => verse.text).join(' ')
  return {
    id: byReference ? 'b-ref' : `v-${passage.reference}`,
    group: 'bible',
    icon: 'book',
    label: passage.reference,
    detail: byReference ? text.slice(0, PASSAGE_DETAIL_CHARS) : text,
    run: () => addOrCue(passageToServiceItem(passage)),
  }
}

/** `passages` are what the Bible gave for this very text. */
export function findEntries(text: string, sources: Sources, passages: readonly Passage[]): Entry[] {
  // Query and names go through the same `fold`, so both sides are compared in one form. Text of
  // spaces alone counts as blank.
  const query = fold(text.trim())
  if (!query) return actionEntries(sources)
  const matches = (name: string) => fold(name).includes(query)

  const rows = sources.serviceItems
    .filter(({ title }) => matches(title))
    .slice(0, LIMIT.service)
    .map(({ id, title }): Entry => ({
      id: `s-${id}`,
      group: 'service',
      icon: 'list',
      label: title,
      // The row is in the running order already and is only selected, whereas songs, passages and
      // media go through `addOrCue`.
      run: () => selectItem(id),
    }))
  const songs = searchSongs(sources.songIndex, query, MIN_LYRICS_QUERY)
    .slice(0, LIMIT.songs)
    .map(({ song, snippet }): Entry => ({
      id: `g-${song.id}`,
      group: 'songs',
      icon: 'music',
      label: song.title,
      detail: snippet ?? song.artist,
      run: () => addOrCue(songToServiceItem(song)),
    }))
  // Audio files are left out before the limit is applied, so they do not use up any of the five
  // places.
  const files = sources.mediaItems
    .filter(({ kind, originalName }) => kind !== 'audio' && matches(originalName))
    .slice(0, LIMIT.media)
    .map((file): Entry => ({
      id: `m-${file.hash}`,
      group: 'media',
      icon: file.kind === 'video' ? 'video' : 'image',
      label: file.originalName,
      run: () => addOrCue(mediaToServiceItem([file], file.originalName)),
    }))
  // The order matters: Enter without a pick runs the first entry, and the palette relies on a
  // looked-up reference being there. Actions are matched by their translated label, so they are
  // found in the language of the interface.
  return [
    ...passages.map((passage) => passageEntry(passage, isReference(text))),
    ...rows,
    ...songs,
    ...files,
    ...actionEntries(sources).filter(({ label }) => matches(label)),
  ]
}
