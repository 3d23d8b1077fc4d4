import { type KeyboardEvent, type MouseEvent, useRef } from 'react'
import { useT } from '../../i18n.tsx'
import { type DropdownMenuEntry, MENU_SEPARATOR, useContextMenu } from '../../ui/index.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'
import { deleteOnKey } from '../../utils/input/keyboard.ts'

export interface RowMenu {
  /** Names the menu. */
  name: string
  /** Where a section has its own wording of the menu's name. */
  menuLabel?: string | undefined
  /** Of the menu button and the right click; Delete is added at the end. */
  menu: readonly DropdownMenuEntry[]
  /** Put first on a right click: what the row's own buttons do. */
  directActions?: readonly DropdownMenuEntry[] | undefined
  /** Asks, deletes and then settles. Undefined for what cannot be deleted. */
  onDelete: (() => Promise<unknown>) | undefined
}

/** On the next row's menu, where a second Enter neither runs a macro nor sends a message. */
async function keepFocusInList(row: Element | null, remove: () => Promise<unknown>): Promise<void> {
  const list = row?.parentElement ?? null
  const rows = [...(list?.children ?? [])]
  const index = rows.findIndex((other) => other === row)
  await remove()
  requestAnimationFrame(() => {
    if (row?.isConnected || !document.activeElement?.contains(list)) return
    const neighbours = [...rows.slice(index), ...rows.slice(0, index).toReversed()]
    neighbours
      .find(({ isConnected }) => isConnected)
      ?.querySelector<HTMLElement>('[aria-haspopup="menu"]')
      ?.focus()
  })
}

/** The properties of a row or card, and of its menu button. */
export function useRowMenu({ name, menuLabel, menu, directActions = [], onDelete }: RowMenu) {
  const t = useT()
  const openMenu = useContextMenu()
  const ref = useRef<HTMLLIElement & HTMLDivElement>(null)
  const label = menuLabel ?? t('libraryDrawer.rowActions', { title: name })
  const remove = useLatest(
    () => void (onDelete && keepFocusInList(ref.current?.closest('li') ?? null, onDelete)),
  )
  const items: readonly DropdownMenuEntry[] = onDelete
    ? [
        ...menu,
        MENU_SEPARATOR,
        { label: t('common.delete'), icon: 'trash', shortcut: 'Backspace', danger: true, onSelect: remove },
      ]
    : menu

  return {
    row: {
      ref,
      onContextMenu: (event: MouseEvent) => openMenu(event, [...directActions, ...items], label),
      onKeyDown: (event: KeyboardEvent) => onDelete && deleteOnKey(remove)(event),
    },
    dropdown: { items, label },
  }
}
