/*
 * Looks up a glyph by name and draws it with shared defaults for size and stroke.
 */
import type { ComponentProps } from 'react'
import { cn } from './cn.ts'
import { GLYPHS } from './glyphs.ts'

/**
 * Taken from the table itself, so a name without a glyph does not compile.
 */
export type IconName = keyof typeof GLYPHS

export interface IconProps extends Omit<ComponentProps<'svg'>, 'name' | 'children'> {
  name: IconName
  size?: number | undefined
  /** Without a name the glyph is decoration, hidden from assistive technology. */
  label?: string | undefined
}

export function Icon({ name, size = 16, strokeWidth = 1.75, label, className, ...props }: IconProps) {
  const Glyph = GLYPHS[name]
  // An aria-label passed directly counts too, or the icon would be named and hidden at once.
  const spoken = label ?? props['aria-label']
  return (
    <Glyph
      size={size}
      strokeWidth={strokeWidth}
      className={cn('shrink-0', className)}
      {...(spoken ? { role: 'img', 'aria-label': spoken } : { 'aria-hidden': true })}
      {...props}
    />
  )
}
