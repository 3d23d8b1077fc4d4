/*
 * Draws shimmering blocks in the place of content, as a single block, as rows with a square and
 * two lines, or as a grid of tiles. The rows and the grid are built from the single block, and all
 * of it is hidden from assistive technology.
 */
import type { ComponentProps } from 'react'
import { cn } from './cn.ts'

/**
 * The remaining props come last and can override aria-hidden, while className is taken out first
 * so that it adds to the shimmer classes.
 */
export function Skeleton({ className, ...props }: ComponentProps<'div'>) {
  return (
    <div
      aria-hidden
      className={cn(
        'animate-shimmer rounded-inner bg-linear-to-r from-surface-3 via-surface-2 to-surface-3 bg-size-[200%_100%]',
        className,
      )}
      {...props}
    />
  )
}

export function SkeletonRows({
  rows = 6,
  className,
}: {
  rows?: number | undefined
  className?: string | undefined
}) {
  return (
    <div aria-hidden className={cn('flex flex-col gap-2 p-3', className)}>
      {Array.from({ length: rows }, (_, row) => (
        <div key={row} className="flex items-center gap-2.5">
          <Skeleton className="size-9 shrink-0 rounded-field" />
          <div className="flex flex-1 flex-col gap-1.5">
            <Skeleton className="h-3 w-3/5" />
            <Skeleton className="h-2.5 w-2/5" />
          </div>
        </div>
      ))}
    </div>
  )
}

interface SkeletonGridProps {
  count?: number | undefined
  /** Width over height. */
  aspect?: number | undefined
  className?: string | undefined
}

/**
 * The count fixes the tiles, not the columns, which follow the width: three columns of at least
 * 160px with 12px gaps need 504px inside the padding. At the default aspect a tile 160px wide is
 * 90px high.
 */
export function SkeletonGrid({ count = 8, aspect = 16 / 9, className }: SkeletonGridProps) {
  return (
    <div
      aria-hidden
      className={cn('grid grid-cols-[repeat(auto-fill,minmax(160px,1fr))] gap-3 p-3', className)}
    >
      {Array.from({ length: count }, (_, block) => (
        <Skeleton key={block} className="w-full rounded-field" style={{ aspectRatio: aspect }} />
      ))}
    </div>
  )
}
