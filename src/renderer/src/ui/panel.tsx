/*
 * Lays out a column as high as its container: the header keeps its height, and the body takes what
 * is left and scrolls. This rests on `min-h-0` on both the panel and the body, without which long
 * content would stretch them instead of scrolling.
 */
import type { ComponentProps, ReactNode } from 'react'
import { cn } from './cn.ts'

export interface PanelProps extends ComponentProps<'div'> {
  as?: 'section' | 'aside' | 'div' | undefined
}

/**
 * JSX takes a lower-case tag for a literal element name, hence the capital in `Element`.
 */
export function Panel({ as: Element = 'section', className, ...props }: PanelProps) {
  return <Element className={cn('flex h-full min-h-0 min-w-0 flex-col bg-surface', className)} {...props} />
}

export interface PanelHeaderProps {
  title: ReactNode
  /** A count or a status beside the title. */
  meta?: ReactNode
  actions?: ReactNode
  /** Of the heading, for the panel's aria-labelledby. */
  id?: string | undefined
  className?: string | undefined
}

/**
 * A `meta` of 0 is still drawn, since only null and undefined hide it.
 */
export function PanelHeader({ title, meta, actions, id, className }: PanelHeaderProps) {
  return (
    <div className={cn('flex h-10 shrink-0 items-center gap-2 border-b px-3', className)}>
      <h2 id={id} className="truncate eyebrow">
        {title}
      </h2>
      {meta !== null && meta !== undefined && (
        <span className="shrink-0 text-2xs font-semibold text-ink-4 tabular-nums">{meta}</span>
      )}
      {actions && <div className="ml-auto flex shrink-0 items-center gap-1">{actions}</div>}
    </div>
  )
}

export function PanelBody({ className, ...props }: ComponentProps<'div'>) {
  return <div className={cn('min-h-0 flex-1 overflow-y-auto -outline-offset-2', className)} {...props} />
}
