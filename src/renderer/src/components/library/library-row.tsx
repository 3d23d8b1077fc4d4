import { type ComponentProps, type HTMLAttributes, type ReactNode, useRef } from 'react'
import { useT } from '../../i18n.tsx'
import { cn, DropdownMenu, type DropdownMenuEntry, MENU_SEPARATOR, useContextMenu } from '../../ui/index.ts'
import { titleIfCut } from '../../ui/title-if-cut.ts'
import { deleteOnKey } from '../../utils/keyboard.ts'
import { suppressSpaceClick } from '../../utils/list-keys.ts'

const TALLY = { live: 'inset-ring-live-ring', cue: 'inset-ring-cue-ring', dim: 'inset-ring-live-dim' }

interface LibraryRowProps extends HTMLAttributes<HTMLElement> {
  /** div in a `VirtualList`, which makes the list item itself. */
  as?: 'li' | 'div' | undefined
  /** Names the menu. */
  name: string
  /** Of the menu button and the right click; Delete is added at the end. */
  menu: readonly DropdownMenuEntry[]
  /** Put first on a right click: what the row's own buttons do. */
  directActions?: readonly DropdownMenuEntry[] | undefined
  /** Asks, deletes and then settles. */
  onDelete: () => Promise<unknown>
  /** dim is on program while the show is off air. */
  tally?: keyof typeof TALLY | undefined
}

/** Left on the page, the focus would turn the next Enter into Take. */
async function keepFocusInList(row: Element | null, remove: () => Promise<unknown>): Promise<void> {
  const rows = [...(row?.parentElement?.children ?? [])]
  const index = rows.findIndex((other) => other === row)
  await remove()
  requestAnimationFrame(() => {
    if (row?.isConnected || document.activeElement !== document.body) return
    const neighbours = [...rows.slice(index), ...rows.slice(0, index).toReversed()]
    neighbours
      .find(({ isConnected }) => isConnected)
      ?.querySelector('button')
      ?.focus()
  })
}

/** A row of a library section with its menu, which a right click opens too, and the Delete key. */
export function LibraryRow(props: LibraryRowProps) {
  const {
    as: Row = 'li',
    name,
    menu,
    directActions = [],
    onDelete,
    tally,
    className,
    children,
    ...rest
  } = props
  const t = useT()
  const openMenu = useContextMenu()
  const ref = useRef<HTMLLIElement & HTMLDivElement>(null)
  const label = t('libraryDrawer.rowActions', { title: name })
  const remove = () => void keepFocusInList(ref.current?.closest('li') ?? null, onDelete)
  const entries: DropdownMenuEntry[] = [
    ...menu,
    MENU_SEPARATOR,
    { label: t('common.delete'), icon: 'trash', shortcut: 'Backspace', danger: true, onSelect: remove },
  ]

  return (
    <Row
      ref={ref}
      onContextMenu={(event) => openMenu(event, [...directActions, ...entries], label)}
      onKeyDown={(event) => deleteOnKey(remove)(event)}
      className={cn(
        'group/row flex h-10.5 min-w-0 items-center rounded-field pr-0.5 hover:bg-surface-2',
        tally && ['inset-ring', TALLY[tally]],
        className,
      )}
      {...rest}
    >
      {children}
      <DropdownMenu items={entries} label={label} className={ROW_ACTION_CLASS} />
    </Row>
  )
}

/** A row's icon buttons stay quiet until the pointer or the focus arrives. */
export const ROW_ACTION_CLASS = 'not-group-focus-within/row:not-group-hover/row:text-ink-4'

/** The part of a row that is pressed, and that Up and Down move between. */
export function RowButton({ className, ...props }: ComponentProps<'button'>) {
  return (
    <button
      type="button"
      data-nav
      onKeyUp={suppressSpaceClick}
      className={cn(
        'flex h-full min-w-0 flex-1 items-center gap-2.5 rounded-field px-2 text-left -outline-offset-2',
        className,
      )}
      {...props}
    />
  )
}

export function RowText({ title, children }: { title: string; children?: ReactNode }) {
  return (
    <span className="flex min-w-0 flex-1 flex-col">
      <span className="truncate font-medium text-ink" onMouseEnter={titleIfCut}>
        {title}
      </span>
      {children && <span className="truncate text-2xs text-ink-3">{children}</span>}
    </span>
  )
}
