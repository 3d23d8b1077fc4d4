import type { ComponentProps, ReactNode } from 'react'
import { cn, useNearView } from '../../ui/index.ts'
import { suppressSpaceClick } from '../../utils/input/list-keys.ts'
import { type RowMenu, useRowMenu } from './use-row-menu.ts'

interface CardParts {
  /** Whether what is costly, such as a picture, is worth drawing. */
  near: boolean
  /** For the card's `DropdownMenu`. */
  dropdown: ReturnType<typeof useRowMenu>['dropdown']
}

interface LibraryCardProps extends Omit<ComponentProps<'li'>, 'ref' | 'children'>, RowMenu {
  children: (parts: CardParts) => ReactNode
}

/** A tile in a grid of pictures, with its menu on a right click, and the Delete key. */
export function LibraryCard({ name, menu, onDelete, className, children, ...rest }: LibraryCardProps) {
  const { row, dropdown } = useRowMenu({ name, menu, onDelete })
  const near = useNearView(row.ref)
  return (
    <li
      {...row}
      className={cn(
        'group/row relative min-w-0 rounded-field bg-surface-2 ring-1 ring-line transition',
        className,
      )}
      {...rest}
    >
      {children({ near, dropdown })}
    </li>
  )
}

/** The part of a card that is pressed, and that Up and Down move between. */
export function CardButton({ className, ...props }: ComponentProps<'button'>) {
  return (
    <button
      type="button"
      data-nav
      onKeyUp={suppressSpaceClick}
      className={cn('relative block w-full scroll-my-3 rounded-field text-left', className)}
      {...props}
    />
  )
}

/** Has its size before the picture is drawn. */
export function CardPicture({ aspect, children }: { aspect: number; children: ReactNode }) {
  return (
    <span
      style={{ aspectRatio: aspect }}
      className="block overflow-hidden rounded-t-field bg-projector-black"
    >
      {children}
    </span>
  )
}
