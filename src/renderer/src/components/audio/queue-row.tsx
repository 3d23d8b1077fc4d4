/*
 * Renders one entry of the queue with its play button, remove button and menu, which opens from a
 * button or by right click. A row knows itself only by its position and compares that with the
 * player's index to see whether it is the loaded one. All its actions are sent to the player by
 * that position. The dragging behaviour comes from the parent as ordinary div props.
 */
import { type ComponentProps } from 'react'
import { useT } from '../../i18n.tsx'
import {
  cn,
  DropdownMenu,
  type DropdownMenuEntry,
  Icon,
  IconButton,
  MENU_SEPARATOR,
  titleIfCut,
  useContextMenu,
} from '../../ui/index.ts'
import { audioPlayer, useAudio } from '../../utils/audio-player/index.ts'
import { onceOnClick } from '../../utils/input/double-click.ts'
import { ROW_ACTION_CLASS, RowButton } from '../library/library-row.tsx'
import { Equalizer } from './equalizer.tsx'

/**
 * Hides by opacity, so the controls keep their space and can still take keyboard focus, which
 * reveals them too.
 */
const ON_HOVER = 'opacity-0 group-focus-within/row:opacity-100 group-hover/row:opacity-100'

interface QueueRowProps extends ComponentProps<'div'> {
  row: number
  name: string
}

export function QueueRow({ row, name, className, ...props }: QueueRowProps) {
  const t = useT()
  const openMenu = useContextMenu()
  const index = useAudio((state) => state.index)
  const isLast = useAudio(({ queue }) => row === queue.length - 1)
  // Narrowed to a boolean, so that pausing and resuming renders just the row it concerns.
  const sounding = useAudio((state) => state.playing && state.index === row)
  const loaded = row === index

  const action = t(sounding ? 'audio.pause' : 'audio.playNow')
  // Toggling the loaded row resumes it where it was paused, instead of starting the entry by its
  // index.
  const play = () => (loaded ? audioPlayer.toggle() : audioPlayer.playIndex(row))
  const remove = () => audioPlayer.removeAt(row)
  const menuLabel = t('libraryDrawer.rowActions', { title: name })
  // Shared by the context menu and the dropdown. "Play next" is hidden with nothing loaded, on the
  // loaded row, and on the row that already follows it.
  const entries: DropdownMenuEntry[] = [
    { label: action, icon: sounding ? 'pause' : 'play', onSelect: play },
    {
      label: t('audio.playNext'),
      icon: 'skipForward',
      hidden: index < 0 || loaded || row === index + 1,
      // Moving a row from above the current one shifts the current one up, so the target differs
      // by side. With entry 3 current, row 1 goes to 3 while the current one slides to 2; row 6
      // goes to 4.
      onSelect: () => audioPlayer.moveTo(row, row < index ? index : index + 1),
    },
    {
      label: t('audio.stopAfter'),
      icon: 'stop',
      hidden: !loaded,
      // The player's flag carries no row number and concerns the current track, so the entry is
      // offered on the loaded row alone.
      onSelect: () => audioPlayer.setStopAfter(true),
    },
    MENU_SEPARATOR,
    {
      label: t('audio.moveUp'),
      icon: 'arrowUp',
      disabled: row === 0,
      onSelect: () => audioPlayer.move(row, -1),
    },
    {
      label: t('audio.moveDown'),
      icon: 'arrowDown',
      disabled: isLast,
      onSelect: () => audioPlayer.move(row, 1),
    },
    MENU_SEPARATOR,
    { label: t('audio.removeFromQueue'), icon: 'x', danger: true, onSelect: remove },
  ]

  // `className` is taken out of the props and merged, because the spread that follows would
  // otherwise replace the row's own classes.
  return (
    <div
      role="presentation"
      onContextMenu={(event) => openMenu(event, entries, menuLabel)}
      className={cn(
        'group/row relative flex h-full items-center rounded-field pr-0.5',
        loaded ? 'bg-surface-3' : 'hover:bg-surface-2',
        className,
      )}
      {...props}
    >
      <Icon name="grip" size={12} className={cn('cursor-grab text-ink-4', ON_HOVER)} />
      <RowButton
        aria-label={`${action} · ${name}`}
        aria-current={loaded || undefined}
        onClick={onceOnClick(play)}
        className="gap-2 pl-0"
      >
        <span className="grid min-w-5 place-items-center text-2xs text-ink-4 tabular-nums">
          {loaded ? <Equalizer moving={sounding} className="text-brand-ink" /> : row + 1}
        </span>
        <span className={cn('truncate text-ink', loaded && 'font-semibold')} onMouseEnter={titleIfCut}>
          {name}
        </span>
      </RowButton>
      <IconButton
        icon="x"
        size="iconSm"
        label={t('audio.removeFromQueue')}
        className={ON_HOVER}
        onClick={onceOnClick(remove)}
      />
      <DropdownMenu items={entries} label={menuLabel} className={ROW_ACTION_CLASS} />
    </div>
  )
}
