import type { DragEvent, MouseEvent, ReactNode } from 'react'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { cn, DropdownMenu, type DropdownMenuEntry, IconButton, useContextMenu } from '../../ui/index.ts'
import { aimDoubleClick } from '../../utils/input/double-click.ts'
import { isSelectClick, noShiftTextSelect } from '../../utils/input/multi-select.ts'
import { type Passage, passageVerse } from '../../utils/library/passages.ts'
import { ADD_BUTTON_CLASS } from '../library/library-header.tsx'
import { ROW_ACTION_CLASS, RowButton } from '../library/library-row.tsx'
import { addAndCueAt, goLiveAt, previewedReference, previewPassage } from './passage-actions.ts'

/** About what the column shows. They are drawn first, and the rest of a long list in the background. */
export const FIRST_ROWS = 16

interface VerseRowProps {
  /** Such as "John 3:16". */
  label: string
  /** The passage that goes on air from this row, and the row's place in it. */
  getPassage: () => Passage | null
  position: number
  picked?: boolean
  /** Answers true when the click picked the row, and so must not preview it. */
  onPick?: (event: MouseEvent) => boolean
  onDragStart: (event: DragEvent) => void
  extraMenu?: DropdownMenuEntry[]
  children: ReactNode
}

/** A verse of a passage or of the word matches: click previews it, double click goes live from it. */
export function VerseRow(props: VerseRowProps) {
  const { label, getPassage, position, picked, onPick, onDragStart, extraMenu = [], children } = props
  const t = useT()
  const openMenu = useContextMenu()
  const previewed = useStore((state) => previewedReference(state) === label)

  const fromHere = (action: (passage: Passage, position: number) => void) => () => {
    const passage = getPassage()
    if (passage) action(passage, position)
  }
  const alone = (action: (verse: Passage) => void) =>
    fromHere((passage) => action(passageVerse(passage, position)))
  function click(event: MouseEvent) {
    aimDoubleClick(event, isSelectClick(event) ? undefined : fromHere(goLiveAt))
    if (!onPick?.(event)) alone(previewPassage)()
  }

  const menuLabel = t('libraryDrawer.rowActions', { title: label })
  const menu: DropdownMenuEntry[] = [
    { label: t('libraryDrawer.addAndCue'), icon: 'eye', onSelect: fromHere(addAndCueAt) },
    { label: t('bible.liveFromVerse'), icon: 'live', onSelect: fromHere(goLiveAt) },
    ...extraMenu,
  ]

  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- its menu button does the same
    <li
      draggable
      onDragStart={onDragStart}
      onContextMenu={(event) => openMenu(event, menu, menuLabel)}
      className={cn(
        'group/row flex items-start rounded-field pr-0.5 [contain-intrinsic-size:auto_72px] [content-visibility:auto]',
        previewed || picked ? 'bg-brand-tint' : 'hover:bg-surface-2',
        picked && 'inset-ring inset-ring-focus',
      )}
    >
      <RowButton
        aria-current={previewed || undefined}
        aria-pressed={picked || undefined}
        onClick={click}
        onMouseDown={noShiftTextSelect}
        className="h-auto items-baseline gap-2 py-1.5 pr-1 pl-1.5"
      >
        {children}
      </RowButton>
      <IconButton
        icon="plus"
        size="iconSm"
        label={`${t('libraryDrawer.bible.addVerse')} · ${label}`}
        className={cn('mt-0.5', ADD_BUTTON_CLASS)}
        onClick={alone(addAndCueAt)}
      />
      <DropdownMenu items={menu} label={menuLabel} className={cn('mt-0.5', ROW_ACTION_CLASS)} />
    </li>
  )
}
