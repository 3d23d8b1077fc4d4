/*
 * Draws a shortcut or any other short text as a key cap. Given keys are spelled for the current
 * platform, while children appear as written.
 */
import type { ComponentProps } from 'react'
import { cn } from './cn.ts'
import { formatShortcut } from './format-shortcut.ts'

export interface KbdProps extends ComponentProps<'kbd'> {
  /** Key names joined by "+", with Mod for Command or Control. */
  keys?: string | undefined
  /** onDark is for the tooltip's inverted bubble. */
  tone?: 'default' | 'onDark' | undefined
}

/**
 * Keys win over children, which show only when keys is missing or empty.
 */
export function Kbd({ keys, tone = 'default', className, children, ...props }: KbdProps) {
  // The case and tracking classes undo what the cap would inherit, for instance from an upper-case
  // heading.
  return (
    <kbd
      className={cn(
        'inline-flex h-4.5 min-w-4.5 shrink-0 items-center justify-center rounded-[5px] border px-1',
        'font-sans text-micro leading-none font-semibold tracking-normal whitespace-nowrap normal-case tabular-nums',
        tone === 'onDark'
          ? 'border-transparent bg-surface/14 text-surface'
          : 'border-line bg-raised text-ink-3',
        className,
      )}
      {...props}
    >
      {keys ? formatShortcut(keys) : children}
    </kbd>
  )
}
