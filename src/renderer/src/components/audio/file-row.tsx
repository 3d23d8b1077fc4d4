/*
 * Renders one audio file of the library, with ways to play it, queue it or delete it. Each row
 * reads from the player whether its file is queued, loaded or sounding, and sends its commands
 * straight back to the player. The main button plays a file that isn't loaded and toggles one that
 * is. Deletion goes through a confirmation and the media store before the player hears of it.
 */
import { memo } from 'react'
import type { MediaRecord } from '#core/library/media.ts'
import { useFormatter, useT } from '../../i18n.tsx'
import { deleteMedia } from '../../store/media.ts'
import { notify } from '../../store/toasts.ts'
import { cn, Icon, IconButton, useConfirm } from '../../ui/index.ts'
import { audioPlayer, useAudio } from '../../utils/audio-player/index.ts'
import { onceOnClick } from '../../utils/input/double-click.ts'
import { fileSizeText } from '../../utils/library/media.ts'
import { ADD_BUTTON_CLASS } from '../library/library-header.tsx'
import { LibraryRow, RowButton, RowText } from '../library/library-row.tsx'
import { confirmDelete } from '../library/row-entries.ts'
import { Equalizer } from './equalizer.tsx'

/**
 * Keyed by the outcomes of deleteMedia, so each one has its own message.
 */
const DELETE_OUTCOMES = { ok: 'media.deleted', 'in-use': 'media.inUse', error: 'audio.deleteFailed' } as const

/**
 * A loaded file shows the play icon or the equalizer all the time. For other files the audio icon
 * gives way to the play icon while the row is hovered.
 */
function Tile({ loaded, sounding }: { loaded: boolean; sounding: boolean }) {
  return (
    <span
      className={cn(
        'grid size-6 shrink-0 place-items-center rounded-inner',
        loaded ? 'bg-brand-tint text-brand-ink' : 'bg-surface-3 text-ink-3',
      )}
    >
      {!loaded && <Icon name="audio" size={13} className="group-hover/row:hidden" />}
      {sounding ? (
        <Equalizer moving />
      ) : (
        <Icon name="play" size={13} className={cn(!loaded && 'hidden group-hover/row:block')} />
      )}
    </span>
  )
}

/**
 * The selectors below reduce the player state to booleans, so a progress tick doesn't re-render
 * the row, and memo spares it when the parent renders with the same file.
 */
export const FileRow = memo(function FileRow({
  file: { hash, originalName: name, ext, size },
}: {
  file: MediaRecord
}) {
  const t = useT()
  const formatter = useFormatter()
  const confirm = useConfirm()
  // The player's index is negative while no track is loaded. There is no "next" then, and that
  // menu entry is hidden.
  const idle = useAudio(({ index }) => index < 0)
  const queued = useAudio(({ queue }) => queue.includes(hash))
  // Compares with the current entry only, so a file that merely waits in the queue is queued but
  // not loaded.
  const loaded = useAudio(({ queue, index }) => queue[index] === hash)
  const sounding = useAudio(({ playing }) => playing && loaded)
  const playNow = () => audioPlayer.playNow(hash)
  const append = () => audioPlayer.enqueue([hash])

  async function remove() {
    if (!(await confirmDelete(t, confirm, name, t('audio.deleteBody')))) return
    const outcome = await deleteMedia(hash)
    // Only a file that is really gone leaves the queue; after 'in-use' or 'error' it stays
    // playable.
    if (outcome === 'ok') audioPlayer.forget(hash)
    notify(t(DELETE_OUTCOMES[outcome]), outcome === 'ok' ? 'success' : 'error')
  }

  return (
    <LibraryRow
      as="div"
      name={name}
      className={cn(loaded && 'bg-surface-3 hover:bg-surface-3')}
      onDelete={remove}
      menu={[
        { label: t('audio.playNow'), icon: 'play', onSelect: playNow },
        {
          label: t('audio.playNext'),
          icon: 'skipForward',
          hidden: idle,
          // The index is read at the moment of the click, as the track may have changed since the
          // render. With entry 2 current, the file is inserted at 3.
          onSelect: () => audioPlayer.enqueue([hash], audioPlayer.getState().index + 1),
        },
        { label: t('audio.addToQueue'), icon: 'plus', onSelect: append },
      ]}
    >
      <RowButton
        aria-label={`${t(sounding ? 'audio.pause' : 'audio.playNow')} · ${name}`}
        onClick={onceOnClick(loaded ? audioPlayer.toggle : playNow)}
      >
        <Tile loaded={loaded} sounding={sounding} />
        <RowText title={name}>{`${ext.toUpperCase()} · ${fileSizeText(formatter, size)}`}</RowText>
      </RowButton>
      <IconButton
        size="iconSm"
        icon={queued ? 'check' : 'plus'}
        label={queued ? t('audio.inQueueHint') : `${t('audio.addToQueue')} · ${name}`}
        className={queued ? 'text-brand-ink' : ADD_BUTTON_CLASS}
        onClick={onceOnClick(append)}
      />
    </LibraryRow>
  )
})
