/*
 * Draws one song of the library list with its state marks, menu, drag source and add button. A
 * click on the row and a deletion go up to the list, which owns the selection, while cueing, going
 * live and opening the editor are called from here. The menu and the add button both use
 * `cueSong`, which takes the song's item from the running order if it has one, so a second press
 * adds no duplicate.
 */
import { type DragEvent, memo, type MouseEvent } from 'react'
import type { Song } from '#core/songs/song.ts'
import { useT } from '../../i18n.tsx'
import { openSongEditor } from '../../store/panels.ts'
import { cn, Dot, IconButton, TypeTile } from '../../ui/index.ts'
import { setDragPayload } from '../../utils/input/dnd.ts'
import { noShiftTextSelect } from '../../utils/input/multi-select.ts'
import { songDragPayload } from '../../utils/library/drag.ts'
import { ADD_BUTTON_CLASS } from '../library/library-header.tsx'
import { LibraryRow, RowButton, RowText } from '../library/library-row.tsx'
import { editEntry } from '../library/row-entries.ts'
import { cueSong, presentSong } from './song-actions.ts'

interface SongRowProps {
  song: Song
  /**
   * When undefined, the artist and the slide count are shown in its place.
   */
  snippet: string | undefined
  inService: boolean
  /** Shown in the slide grid. */
  selected: boolean
  /**
   * Part of the multiple selection, which is independent of `selected`: a row can be both, and
   * either one tints it.
   */
  picked: boolean
  tally: 'live' | 'cue' | undefined
  onClick: (song: Song, event: MouseEvent) => void
  onDelete: (song: Song) => Promise<void>
}

/**
 * `memo` skips a row whose props are all the same, so the list has to pass the same `onClick` and
 * `onDelete` each time; new functions would redraw every mounted row at each key.
 */
export const SongRow = memo(function SongRow(props: SongRowProps) {
  const { song, snippet, inService, selected, picked, tally, onClick, onDelete } = props
  const t = useT()
  // Without a payload the row can't be dragged.
  const payload = songDragPayload(song)
  const slideCount = t('libraryDrawer.songs.slides', { count: song.slides.length })

  return (
    <LibraryRow
      name={song.title}
      tally={tally}
      menu={[
        { label: t('libraryDrawer.addAndCue'), icon: 'plus', onSelect: () => cueSong(song) },
        {
          label: t('libraryDrawer.goLive'),
          icon: 'live',
          disabled: song.slides.length === 0,
          onSelect: () => presentSong(song),
        },
        editEntry(t, () => openSongEditor(song.id)),
      ]}
      onDelete={() => onDelete(song)}
      draggable={!!payload}
      onDragStart={(event: DragEvent) => payload && setDragPayload(event, payload)}
      className={cn(
        '[contain-intrinsic-height:--spacing(10.5)] [content-visibility:auto]',
        (selected || picked) && 'bg-brand-tint hover:bg-brand-tint',
        picked && !tally && 'inset-ring inset-ring-focus',
      )}
    >
      <RowButton
        aria-current={selected || undefined}
        aria-pressed={picked}
        onMouseDown={noShiftTextSelect}
        onClick={(event) => onClick(song, event)}
      >
        <TypeTile type="song" size="sm" />
        <RowText title={song.title}>
          {snippet === undefined ? [song.artist, slideCount].filter(Boolean).join(' · ') : <i>{snippet}</i>}
        </RowText>
        {tally === 'live' && <Dot tone="live" pulse />}
      </RowButton>
      <IconButton
        size="iconSm"
        icon={inService ? 'check' : 'plus'}
        label={inService ? t('libraryDrawer.cueExisting') : `${t('ui.add')} · ${song.title}`}
        className={cn(ADD_BUTTON_CLASS, inService && 'text-brand-ink')}
        onClick={() => cueSong(song)}
      />
    </LibraryRow>
  )
})
