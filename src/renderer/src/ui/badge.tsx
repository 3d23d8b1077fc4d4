/*
 * Draws a small rounded label in the colors of a tone, with an optional dot and icon before its
 * content. `size` picks box, caps text and glyph from one table, so the three stay in proportion.
 */
import type { ComponentProps } from 'react'
import { cn } from './cn.ts'
import { Dot } from './dot.tsx'
import { Icon, type IconName } from './icon.tsx'
import { type Tone, TONE_CLASSES } from './tone.ts'

export interface BadgeProps extends ComponentProps<'span'> {
  tone?: Tone | undefined
  /**
   * True gives a still dot, 'pulse' a moving one; both take the tone of the badge.
   */
  dot?: boolean | 'pulse' | undefined
  icon?: IconName | undefined
  size?: 'sm' | 'md' | undefined
  /** For status pills such as LIVE and BLACK. */
  caps?: boolean | undefined
}

/**
 * `caps` is added to `box`, not used instead of it. `glyph` is the icon size, passed as a number
 * because `Icon` takes it as a prop.
 */
const SIZES = {
  sm: { box: 'h-4.5 gap-1 px-1.75 text-2xs', caps: 'text-micro', glyph: 11 },
  md: { box: 'h-5.5 gap-1.5 px-2.25 text-caption', caps: 'text-2xs', glyph: 13 },
}

export function Badge({
  tone = 'neutral',
  dot,
  icon,
  size = 'sm',
  caps,
  className,
  children,
  ...props
}: BadgeProps) {
  return (
    <span
      className={cn(
        'inline-flex shrink-0 items-center rounded-full font-semibold whitespace-nowrap tabular-nums',
        SIZES[size].box,
        caps && [SIZES[size].caps, 'font-bold tracking-[0.06em] uppercase'],
        TONE_CLASSES[tone],
        className,
      )}
      {...props}
    >
      {dot && <Dot tone={tone} pulse={dot === 'pulse'} className="size-1.5" />}
      {icon && <Icon name={icon} size={SIZES[size].glyph} strokeWidth={2.2} />}
      {children}
    </span>
  )
}
