import type { ComponentProps, HTMLAttributes, ReactNode } from 'react'
import { cn, DropdownMenu, titleIfCut } from '../../ui/index.ts'
import { suppressSpaceClick } from '../../utils/input/list-keys.ts'
import { type RowMenu, useRowMenu } from './use-row-menu.ts'

const TALLY = { live: 'inset-ring-live-ring', cue: 'inset-ring-cue-ring', dim: 'inset-ring-live-dim' }

interface LibraryRowProps extends HTMLAttributes<HTMLElement>, RowMenu {
  /** div in a `VirtualList`, which makes the list item itself. */
  as?: 'li' | 'div' | undefined
  /** dim is on program while the show is off air. */
  tally?: keyof typeof TALLY | undefined
}

/** A row of a library section with its menu, which a right click opens too, and the Delete key. */
export function LibraryRow(props: LibraryRowProps) {
  const {
    as: Row = 'li',
    name,
    menuLabel,
    menu,
    directActions,
    onDelete,
    tally,
    className,
    children,
    ...rest
  } = props
  const { row, dropdown } = useRowMenu({ name, menuLabel, menu, directActions, onDelete })

  return (
    <Row
      {...row}
      className={cn(
        'group/row flex h-10.5 min-w-0 items-center rounded-field pr-0.5 hover:bg-surface-2',
        tally && ['inset-ring', TALLY[tally]],
        className,
      )}
      {...rest}
    >
      {children}
      <DropdownMenu {...dropdown} className={ROW_ACTION_CLASS} />
    </Row>
  )
}

/** A row's icon buttons stay quiet until the pointer or the focus arrives. */
export const ROW_ACTION_CLASS = '-outline-offset-2 not-group-focus-within/row:not-group-hover/row:text-ink-4'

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
