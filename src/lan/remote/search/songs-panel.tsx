/*
 * Loads the song library into a store, indexed for the search, and lists the songs that match what
 * is typed. `SongsPanel` hands the query to `SongList` as a deferred value: the urgent render for
 * a letter leaves the memoised list alone, and the search follows in a later one. A tap on a row
 * opens the sheet for that song. Query and songs outlive the components, as they live in the
 * store.
 */
import { memo, useDeferredValue, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { create } from 'zustand'
import type { RemoteSong } from '#core/remote/library.ts'
import { dotted } from '../../shared/texts.ts'
import { Row } from '../row.tsx'
import { SearchField } from '../search-field.tsx'
import { apiJson } from '../show.ts'
import { count, L } from '../texts.ts'
import { findSongs, type IndexedSong, indexSong } from './find-songs.ts'
import { openSheet } from './sheet.ts'

const useSongs = create(() => ({ query: '', songs: null as IndexedSong[] | 'loading' | 'failed' | null }))

/** Once: the whole library is searched on the phone. */
export async function loadSongs(): Promise<void> {
  const { songs } = useSongs.getState()
  // Returns while the songs are loading or once they are there, even if the library is empty;
  // after a failure it loads again.
  if (songs !== null && songs !== 'failed') return
  useSongs.setState({ songs: 'loading' })
  try {
    useSongs.setState({ songs: (await apiJson<RemoteSong[]>('/songs')).map(indexSong) })
  } catch {
    useSongs.setState({ songs: 'failed' })
  }
}

const SongRow = memo(function SongRow({ song: { id, title, artist, slides } }: { song: RemoteSong }) {
  const meta = dotted(artist, count(slides.length))
  function open(): void {
    const [first, ...rest] = slides
    // A song without slides does not open, as a sheet needs one to start from.
    if (!first) return
    openSheet({
      title,
      subtitle: meta,
      slides: [first, ...rest],
      command: (start) => ({ cmd: 'present-song', payload: { songId: id, slideId: start.id } }),
    })
  }
  return (
    <li>
      <Row type="song" title={title} meta={meta} onClick={open} />
    </li>
  )
})

/** More than any screen shows. The rest is drawn when the list is scrolled, not at every letter. */
const FIRST_ROWS = 30

const SongList = memo(function SongList({ index, query }: { index: IndexedSong[]; query: string }) {
  // The memo is needed for more than speed: `findSongs` returns a new array at each call, and the
  // identity of `found` tells below whether this result was scrolled.
  const found = useMemo(() => findSongs(index, query), [index, query])
  const [scrolled, setScrolled] = useState<RemoteSong[] | null>(null)
  const scroller = useRef<HTMLDivElement>(null)
  // True once this very result has been scrolled. A new query gives a new array, so the list falls
  // back to its first 30 rows without a reset of the state.
  const whole = scrolled === found

  useLayoutEffect(() => {
    // A new result after a scrolled one starts at the top. The scroll event that this causes finds
    // `scrollTop` at 0 and is ignored, so the new list stays short until the user scrolls it.
    if (!whole && scrolled) scroller.current?.scrollTo(0, 0)
  }, [whole, scrolled])

  if (found.length === 0) return <p className="empty">{L.noSongs}</p>
  return (
    <div
      ref={scroller}
      className="scroller"
      onScroll={({ currentTarget }) => currentTarget.scrollTop > 0 && setScrolled(found)}
    >
      <ul className="rows">
        {(whole ? found : found.slice(0, FIRST_ROWS)).map((song, position) => (
          // By position: a row that stays only has its words changed.
          <SongRow key={position} song={song} />
        ))}
      </ul>
    </div>
  )
})

export function SongsPanel() {
  const { query, songs } = useSongs()
  // The letter appears at once; the list follows as fast as the phone can.
  const listedQuery = useDeferredValue(query)
  return (
    <>
      <div className="tools">
        <SearchField
          label={L.searchSongs}
          value={query}
          onChange={(text) => useSongs.setState({ query: text })}
        />
      </div>
      {Array.isArray(songs) ? (
        <SongList index={songs} query={listedQuery} />
      ) : (
        <p className="empty">{songs === 'failed' ? L.songsFailed : L.loadingSongs}</p>
      )}
    </>
  )
}
