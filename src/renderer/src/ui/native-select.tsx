/*
 * Draws the browser's own select with its arrow hidden and lays a chevron over it that lets
 * presses through. Props not taken out by name go on to the select itself.
 */
import type { ComponentProps } from 'react'
import { cn } from './cn.ts'
import { Icon } from './icon.tsx'
import { FIELD_SIZES, fieldClass } from './input.tsx'

/**
 * The native `size` is a number of rows, so it is left out here to free the name for a key of
 * FIELD_SIZES.
 */
export interface NativeSelectProps extends Omit<ComponentProps<'select'>, 'size'> {
  onValueChange?: ((value: string) => void) | undefined
  size?: 'sm' | 'default' | undefined
}

/** For two to six options, where a search field would only be noise. `className` styles the wrapper. */
export function NativeSelect({
  onChange,
  onValueChange,
  size = 'default',
  className,
  ...props
}: NativeSelectProps) {
  return (
    <div className={cn('relative flex min-w-0 items-center', className)}>
      <select
        onChange={(event) => {
          // The caller's handler sees the event before onValueChange gets the bare value.
          onChange?.(event)
          onValueChange?.(event.target.value)
        }}
        className={cn(fieldClass, FIELD_SIZES[size], 'peer appearance-none truncate pr-8')}
        {...props}
      />
      <Icon
        name="chevronDown"
        size={14}
        className="pointer-events-none absolute right-2.75 text-ink-3 peer-disabled:opacity-60"
      />
    </div>
  )
}
