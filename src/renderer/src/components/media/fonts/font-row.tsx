/*
 * Lays out one row of a font list, with the name truncated and drawn in the font itself when a
 * stack is given, then the detail text, then an optional action.
 */
import type { ReactNode } from 'react'

interface FontRowProps {
  name: string
  /** Without one the name is in the window's own font. */
  stack?: string
  detail?: ReactNode
  action?: ReactNode
}

export function FontRow({ name, stack, detail, action }: FontRowProps) {
  return (
    <li className="flex h-10 items-center gap-3">
      <span className="min-w-0 flex-1 truncate text-title leading-8 text-ink" style={{ fontFamily: stack }}>
        {name}
      </span>
      <span className="flex shrink-0 items-center gap-2 text-2xs text-ink-3">{detail}</span>
      {action}
    </li>
  )
}
