/*
 * Shows the matching songs as a grid of rows and handles their clicks, deletion and keys. The page
 * state limits how many rows are mounted: a new query drops the limit to 36, a rest in typing
 * raises it to 150, and scrolling near the end adds 150 at a time. Whether a row is live, cued or
 * in the service is worked out here from the store and passed down as plain values, so that rows
 * it doesn't concern need not draw again.
 */
import {
  type KeyboardEvent,
  type MouseEvent,
  startTransition,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import type { Song } from '#core/songs/song.ts'
import { useT } from '../../i18n.tsx'
import { setPreviewItem } from '../../store/running-order.ts'
import { useStore } from '../../store/state.ts'
import { PanelBody, useConfirm } from '../../ui/index.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'
import { aimDoubleClick } from '../../utils/input/double-click.ts'
import { handleNavKeys } from '../../utils/input/list-keys.ts'
import { hasOpenModal } from '../../utils/input/modal-stack.ts'
import type { MultiSelect } from '../../utils/input/multi-select.ts'
import { songPreviewItem } from '../../utils/library/items.ts'
import type { SongMatch } from '../../utils/library/song-search.ts'
import { askAndDeleteSongs, cuedSongId, liveSongId, presentSong } from './song-actions.ts'
import { SongRow } from './song-row.tsx'

const PAGE = 150
/** Enough to fill the view. A typed key draws only these; the rest of the page follows when the typing rests. */
const FIRST_ROWS = 36
const TYPING_REST_MS = 250
/**
 * The next page mounts while the end marker is still 200 pixels below the view.
 */
const GROW_WITHIN = '200px'

interface SongListProps {
  query: string
  matches: readonly SongMatch[]
  pick: MultiSelect
}

/** Mounts the matches a page at a time, as the list is scrolled. */
export function SongList({ query, matches, pick }: SongListProps) {
  const t = useT()
  const confirm = useConfirm()
  const serviceItems = useStore((state) => state.serviceItems)
  const selectedId = useStore((state) => state.previewItem?.songId)
  const liveId = useStore(liveSongId)
  const cuedId = useStore(cuedSongId)
  // Items without a song add `undefined` to the set, which equals no song's id.
  const inService = useMemo(() => new Set(serviceItems.map(({ songId }) => songId)), [serviceItems])

  const paneRef = useRef<HTMLDivElement>(null)
  const endRef = useRef<HTMLParagraphElement>(null)
  // The query is kept with the limit, so that a limit from an earlier query can be told apart.
  const [page, setPage] = useState({ query, limit: PAGE })
  // Set during the render, so that React starts over with the short limit before it draws the long
  // list for a new query.
  if (page.query !== query) setPage({ query, limit: FIRST_ROWS })
  const { limit } = page
  // The limit itself is the flag: the others are multiples of 150, so 36 occurs only after a
  // change of query.
  const typing = limit === FIRST_ROWS
  const hasMore = !typing && matches.length > limit

  useEffect(() => {
    if (!typing) return
    paneRef.current?.scrollTo(0, 0)
    // The check on `now.query` keeps a late fill from lengthening the list of a newer query.
    const fill = () => setPage((now) => (now.query === query ? { query, limit: PAGE } : now))
    const timer = setTimeout(() => startTransition(fill), TYPING_REST_MS)
    return () => clearTimeout(timer)
  }, [typing, query])
  useEffect(() => {
    if (!hasMore || !endRef.current) return
    // An observer reports once as soon as it starts, so a new one for each limit goes on loading
    // while the marker stays in reach. With 400 matches the limit goes 150, 300, 450, and then
    // `hasMore` ends it.
    const observer = new IntersectionObserver(
      (entries) => entries.at(-1)?.isIntersecting && setPage({ query, limit: limit + PAGE }),
      { root: paneRef.current, rootMargin: GROW_WITHIN },
    )
    observer.observe(endRef.current)
    return () => observer.disconnect()
  }, [hasMore, query, limit])

  const onClick = useLatest((song: Song, event: MouseEvent) => {
    // A click that the multiple selection takes for itself neither changes the preview nor counts
    // towards a double click.
    if (pick.click(song.id, event, selectedId)) return
    setPreviewItem(songPreviewItem(song))
    aimDoubleClick(event, () => presentSong(song))
  })
  const onDelete = useLatest(async ({ id, title }: Song) => {
    // Deleting a picked row deletes the whole selection, and any other row only itself. A refusal
    // or a cancelled question keeps the selection.
    if (await askAndDeleteSongs(confirm, pick.has(id) ? pick.ids : [id], title)) pick.clear()
  })
  function onKeyDown(event: KeyboardEvent) {
    handleNavKeys(event)
    // Escape is taken only when there is a selection to clear and no modal is open; otherwise it
    // goes on to whoever else listens.
    if (event.key !== 'Escape' || event.shiftKey || pick.ids.length === 0 || hasOpenModal()) return
    event.preventDefault()
    event.stopPropagation()
    pick.clear()
  }

  return (
    <PanelBody ref={paneRef} onKeyDown={onKeyDown} className="px-1 pb-1">
      <ul
        aria-label={t('libraryDrawer.songs.listLabel')}
        data-nav-grid
        className="grid grid-cols-[repeat(auto-fill,minmax(min(280px,100%),1fr))] gap-0.5"
      >
        {matches.slice(0, limit).map(({ song, snippet }) => (
          <SongRow
            key={song.id}
            song={song}
            snippet={snippet}
            inService={inService.has(song.id)}
            selected={song.id === selectedId}
            picked={pick.has(song.id)}
            tally={song.id === liveId ? 'live' : song.id === cuedId ? 'cue' : undefined}
            onClick={onClick}
            onDelete={onDelete}
          />
        ))}
      </ul>
      {hasMore && (
        <p ref={endRef} className="p-2 text-center text-2xs text-ink-3">
          {t('libraryDrawer.songs.showingFirst', { shown: limit, total: matches.length })}
        </p>
      )}
    </PanelBody>
  )
}
