import type { IconName } from './icon.tsx'

export interface DropdownMenuItem {
  /** The entry's position unless given. */
  key?: string | undefined
  label: string
  icon?: IconName | undefined
  /** Only shown: the menu does not bind it. */
  shortcut?: string | undefined
  onSelect: () => void
  danger?: boolean | undefined
  disabled?: boolean | undefined
  hidden?: boolean | undefined
}

export const MENU_SEPARATOR = 'separator'

export type DropdownMenuEntry = DropdownMenuItem | typeof MENU_SEPARATOR

export const isVisibleItem = (entry: DropdownMenuEntry): entry is DropdownMenuItem =>
  entry !== MENU_SEPARATOR && !entry.hidden
