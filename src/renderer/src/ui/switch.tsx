/*
 * A button with the switch role that keeps no state: a click reports the opposite of checked, and
 * the thumb moves only when the caller passes the new value back.
 */
import type { ComponentProps } from 'react'
import { cn } from './cn.ts'

export interface SwitchProps extends Omit<ComponentProps<'button'>, 'children' | 'onChange'> {
  checked: boolean
  onCheckedChange?: ((checked: boolean) => void) | undefined
  /**
   * The thumb travels its own width, so the track must hold two thumbs and the padding: 16 + 16 +
   * 4 = 36px by default, 12 + 12 + 4 = 28px for sm.
   */
  size?: 'default' | 'sm' | undefined
}

export function Switch({
  checked,
  onCheckedChange,
  size = 'default',
  onClick,
  className,
  ...props
}: SwitchProps) {
  return (
    <button
      type="button"
      role="switch"
      aria-checked={checked}
      onClick={(event) => {
        // The caller's own click handler runs first, and the change is reported even if it cancels
        // the event.
        onClick?.(event)
        onCheckedChange?.(!checked)
      }}
      className={cn(
        'inline-flex shrink-0 rounded-full p-0.5 transition disabled:cursor-not-allowed disabled:opacity-50',
        size === 'sm' ? 'h-4 w-7' : 'h-5 w-9',
        checked ? 'bg-brand-1' : 'bg-ink-4',
        className,
      )}
      {...props}
    >
      <span
        className={cn(
          'rounded-full bg-on-solid shadow-xs transition',
          size === 'sm' ? 'size-3' : 'size-4',
          checked && 'translate-x-full',
        )}
      />
    </button>
  )
}
