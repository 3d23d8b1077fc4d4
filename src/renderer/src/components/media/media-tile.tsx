/*
 * Draws one file of the media grid: thumbnail, pick checkbox, caption, and actions to add it to
 * the running order or go live. A click on the picture goes to the multi-selection first and
 * previews the file only if the selection does not take it. Dragging carries the batch supplied by
 * the grid, which may hold other picked files as well. Preview and running-order state come from
 * the store, while the picks arrive as props.
 */
import { memo, type MouseEvent } from 'react'
import { useFormatter, useT } from '../../i18n.tsx'
import { addAndCue, presentNow, setPreviewItem } from '../../store/running-order.ts'
import { getState, useStore } from '../../store/state.ts'
import { Badge, cn, Icon, IconButton, titleIfCut } from '../../ui/index.ts'
import { setDragPayload } from '../../utils/input/dnd.ts'
import { aimDoubleClick, isRepeatedClick } from '../../utils/input/double-click.ts'
import { suppressSpaceClick } from '../../utils/input/list-keys.ts'
import { type MultiSelect, noShiftTextSelect } from '../../utils/input/multi-select.ts'
import { mediaDragPayload } from '../../utils/library/drag.ts'
import { findMediaItem } from '../../utils/library/items.ts'
import { fileSizeText } from '../../utils/library/media.ts'
import { ADD_BUTTON_CLASS } from '../library/library-header.tsx'
import { LibraryRow, ROW_ACTION_CLASS } from '../library/library-row.tsx'
import { itemOf, newItemOf, type PictureFile, previewedHash } from './bin-actions.ts'
import { MediaThumb } from './media-thumb.tsx'

/**
 * The sum of the two fixed grid rows below the picture, 26px and 24px; change them together.
 */
const CAPTION_PX = 50

/**
 * The picture is 16:9, so a tile 136px wide is 76.5 + 50 = 126.5px high. The virtual list takes
 * its row height from this, so it must agree with the layout of the tile.
 */
export const tileHeight = (width: number): number => (width * 9) / 16 + CAPTION_PX

/**
 * The callbacks take the hash or the file as an argument, so the grid can hand the same functions
 * to all tiles instead of making new ones for each, which would defeat `memo`.
 */
interface MediaTileProps extends Pick<MultiSelect, 'click' | 'toggle'> {
  file: PictureFile
  /** Its place among the picked files, from 1; 0 while it is not picked. */
  pickNumber: number
  /**
   * Sets how the checkbox looks: with 'none' it stays hidden until hover or keyboard focus, with
   * 'one' the picked tile shows a check mark, and with 'several' the picked tiles show their
   * numbers.
   */
  picks: 'none' | 'one' | 'several'
  /** The files that a drag of this one carries. */
  batchOf: (hash: string) => readonly string[]
  onDelete: (file: PictureFile) => Promise<void>
}

export const MediaTile = memo(function MediaTile(props: MediaTileProps) {
  const { file, pickNumber, picks, click, toggle, batchOf, onDelete } = props
  const { hash, kind, originalName: name } = file
  const t = useT()
  const formatter = useFormatter()
  // Compares inside the selector, so the tile subscribes to a yes or no about itself and not to
  // the previewed hash.
  const previewed = useStore((state) => previewedHash(state) === hash)
  // Changes the add button to a check mark with another label; the button still calls the same
  // `add`.
  const inOrder = useStore(({ serviceItems }) => !!findMediaItem(serviceItems, hash))
  const picked = pickNumber > 0
  // Shared by the checkbox and the menu entry. The entry is hidden once the file is picked, so
  // from there it can only pick.
  const selectLabel = t('libraryDrawer.media.select', { name })
  // This acts on the one file, even if it is part of a larger selection. The icon buttons skip the
  // call for a repeated click, so that a double click does not run it twice.
  const add = () => void addAndCue(itemOf([file]))
  const goLive = () => void presentNow(itemOf([file]))

  function onPictureClick(event: MouseEvent) {
    // A true result means that the click was used for selecting, so neither preview nor double
    // click may follow. The previewed hash is read from the store at the time of the click, not
    // from the last render.
    if (click(hash, event, previewedHash(getState()))) return
    // Prepares going live for a second click; the first one goes on to preview the file.
    aimDoubleClick(event, goLive)
    setPreviewItem(newItemOf([file]))
  }

  return (
    <LibraryRow
      as="div"
      name={name}
      draggable
      onDragStart={(event) => {
        // Asked for at the start of the drag, so it reflects the picks of that moment: a picked
        // tile brings the whole selection, an unpicked one just itself.
        const payload = mediaDragPayload(batchOf(hash))
        if (payload) setDragPayload(event, payload)
      }}
      onKeyUp={suppressSpaceClick}
      onDelete={() => onDelete(file)}
      menu={[
        { label: t('libraryDrawer.addAndCue'), icon: 'plus', onSelect: add },
        { label: t('libraryDrawer.goLive'), icon: 'live', onSelect: goLive },
        { label: selectLabel, icon: 'check', hidden: picked, onSelect: () => toggle(hash) },
      ]}
      className="relative grid h-full grid-cols-[minmax(0,1fr)_auto_auto] grid-rows-[minmax(0,1fr)_26px_24px] pr-0 hover:bg-transparent [&>span>button]:size-6"
    >
      <button
        type="button"
        data-nav
        aria-label={name}
        aria-current={previewed || undefined}
        onMouseDown={noShiftTextSelect}
        onClick={onPictureClick}
        className={cn(
          'relative col-span-3 h-full rounded-field ring',
          picked
            ? 'ring-2 ring-brand-1'
            : previewed
              ? 'ring-2 ring-brand-ink/50'
              : 'ring-line hover:ring-line-strong',
        )}
      >
        <MediaThumb kind={kind} hash={hash} className="size-full rounded-field" />
        {kind === 'video' && (
          <Badge
            icon="video"
            className="absolute top-1 right-1 bg-projector-dim text-on-solid peer-data-faulty:hidden"
          >
            {t('itemType.video')}
          </Badge>
        )}
      </button>
      <button
        type="button"
        role="checkbox"
        aria-checked={picked}
        aria-label={selectLabel}
        onClick={() => toggle(hash)}
        className={cn(
          'absolute top-1 left-1 grid h-5 min-w-5 place-items-center rounded-inner border px-0.5 text-2xs font-semibold text-on-solid tabular-nums',
          picked ? 'border-brand-1 bg-brand-1' : 'border-on-solid/70 bg-projector-dim',
          picks === 'none' && 'opacity-0 group-hover/row:opacity-100 focus-visible:opacity-100',
        )}
      >
        {picked && (picks === 'several' ? pickNumber : <Icon name="check" size={12} strokeWidth={2.5} />)}
      </button>
      <span
        className="col-span-2 col-start-1 row-start-2 truncate text-caption font-medium text-ink"
        onMouseEnter={titleIfCut}
      >
        {name}
      </span>
      <span className="row-start-3 -mt-2 -mr-1.25 truncate text-2xs text-ink-3">{`${t(`itemType.${kind}`)} · ${fileSizeText(formatter, file.size)}`}</span>
      <div className="col-span-2 row-start-3 -mt-2 flex">
        <IconButton
          size="iconSm"
          icon={inOrder ? 'check' : 'plus'}
          label={inOrder ? t('libraryDrawer.cueExisting') : `${t('ui.add')} · ${name}`}
          className={cn('size-6', inOrder ? 'text-brand-ink' : ADD_BUTTON_CLASS)}
          onClick={(event) => isRepeatedClick(event) || add()}
        />
        <IconButton
          size="iconSm"
          icon="live"
          label={`${t('libraryDrawer.goLive')} · ${name}`}
          className={cn('size-6', ROW_ACTION_CLASS)}
          onClick={(event) => isRepeatedClick(event) || goLive()}
        />
      </div>
    </LibraryRow>
  )
})
