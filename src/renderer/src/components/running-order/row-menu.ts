import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { Translator } from '../../i18n.tsx'
import { presentNow } from '../../store/running-order.ts'
import { getState } from '../../store/state.ts'
import { type DropdownMenuEntry, MENU_SEPARATOR } from '../../ui/index.ts'
import { editSlidesEntry } from '../slides/slide-menu.ts'
import { move } from './edits.ts'

/** What a row asks of its list. */
export interface RowCommands {
  chooseTheme: (id: string) => void
  editSection: (id: string) => void
  /** With the other picked rows when it is one of them. */
  remove: (id: string) => void
}

export interface RowFacts {
  item: ServiceItem
  index: number
  isLast: boolean
  /** How many rows are picked; 0 unless this one is. */
  picks: number
  commands: RowCommands
}

/** By id: a row that has gone meanwhile must not be added again. */
export function presentRow(id: string): void {
  const item = getState().serviceItems.find((candidate) => candidate.id === id)
  if (item) void presentNow(item)
}

export function rowMenu(
  t: Translator,
  { item, index, isLast, picks, commands }: RowFacts,
  pageCount: number,
): DropdownMenuEntry[] {
  const { id } = item
  return [
    {
      label: t('libraryDrawer.goLive'),
      icon: 'live',
      disabled: pageCount === 0,
      onSelect: () => presentRow(id),
    },
    { label: t('service.theme'), icon: 'palette', onSelect: () => commands.chooseTheme(id) },
    { label: t('service.sectionHeading'), icon: 'header', onSelect: () => commands.editSection(id) },
    editSlidesEntry(t, item),
    MENU_SEPARATOR,
    {
      label: t('service.moveUp'),
      icon: 'arrowUp',
      shortcut: 'Alt+ArrowUp',
      disabled: index === 0,
      onSelect: () => move(id, -1),
    },
    {
      label: t('service.moveDown'),
      icon: 'arrowDown',
      shortcut: 'Alt+ArrowDown',
      disabled: isLast,
      onSelect: () => move(id, 1),
    },
    MENU_SEPARATOR,
    {
      label: picks > 1 ? t('service.removeMany', { count: picks }) : t('service.remove'),
      icon: 'trash',
      shortcut: 'Backspace',
      danger: true,
      onSelect: () => commands.remove(id),
    },
  ]
}
