/*
 * Draws a pill button that can show itself as selected. The tone colors it only while selected;
 * otherwise it has a neutral outline.
 */
import type { ComponentProps } from 'react'
import { cn } from './cn.ts'
import { Icon, type IconName } from './icon.tsx'
import { type Tone, TONE_CLASSES } from './tone.ts'

export interface ChipProps extends ComponentProps<'button'> {
  /**
   * False marks a toggle that is off. Undefined leaves `aria-pressed` out, so the chip reads as a
   * plain button.
   */
  selected?: boolean | undefined
  icon?: IconName | undefined
  tone?: Tone | undefined
}

/** A filter or a quick choice. */
export function Chip({ selected, icon, tone = 'brand', className, children, ...props }: ChipProps) {
  // The other props are spread last, so a caller can still override `type`.
  return (
    <button
      type="button"
      aria-pressed={selected}
      className={cn(
        'inline-flex h-8 shrink-0 items-center gap-1.5 rounded-full border px-3 text-caption font-semibold whitespace-nowrap',
        'transition duration-(--duration-chip) disabled:pointer-events-none disabled:opacity-50',
        selected
          ? ['border-transparent', TONE_CLASSES[tone]]
          : 'border-line-strong text-ink-3 hover:bg-surface-3 hover:text-ink',
        className,
      )}
      {...props}
    >
      {icon && <Icon name={icon} size={13} />}
      {children}
    </button>
  )
}
