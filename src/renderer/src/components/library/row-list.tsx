import type { ComponentProps } from 'react'
import { cn } from '../../ui/index.ts'
import { handleNavKeys } from '../../utils/input/list-keys.ts'

/** A short list of `LibraryRow`s; with columns, Up and Down move a whole grid row. */
export function RowList({ className, ...props }: ComponentProps<'ul'>) {
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- the keys come from its rows
    <ul
      data-nav-grid
      onKeyDown={handleNavKeys}
      className={cn('grid grid-cols-1 gap-0.5 px-1', className)}
      {...props}
    />
  )
}
