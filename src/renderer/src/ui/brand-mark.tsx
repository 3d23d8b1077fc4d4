/*
 * Draws the mark as inline SVG, with colors from the brand variables of the page. It is hidden
 * from screen readers, so a name has to come from the text around it.
 */
import { useId } from 'react'
import { SPARK_PATH } from '#core/brand/icon.ts'
import { cn } from './cn.ts'

export interface BrandMarkProps {
  size?: number | undefined
  className?: string | undefined
}

/** A projected screen with two lines of a song, and the spark that lights it. */
export function BrandMark({ size = 20, className }: BrandMarkProps) {
  // Ids are shared by the whole page, so each mark needs its own for its `url(#…)` references.
  const gradientId = useId()
  const maskId = useId()
  const ink = `url(#${gradientId})`
  // In the mask white keeps and black cuts: the text lines let 30% of the screen through. The
  // spark is cut with a 4.9 stroke but drawn with 1.3, which leaves a gap of 1.8 units around it.
  return (
    <svg
      aria-hidden
      width={size}
      height={size}
      viewBox="0 -1 24 24"
      strokeLinecap="round"
      strokeLinejoin="round"
      className={cn('shrink-0', className)}
    >
      <linearGradient id={gradientId} gradientUnits="userSpaceOnUse" x1="9.5" y1="-.5" x2="13.5" y2="20">
        <stop stopColor="var(--color-brand-1)" />
        <stop offset="1" stopColor="var(--color-brand-2)" />
      </linearGradient>
      <mask id={maskId} maskUnits="userSpaceOnUse" x="0" y="-1" width="24" height="24">
        <path d="M0-1h24v24H0z" fill="white" />
        <path d="M5.3 12.3h9.9M7.6 16.1h5.3" stroke="black" strokeOpacity=".7" strokeWidth="2.1" />
        <path d={SPARK_PATH} fill="black" stroke="black" strokeWidth="4.9" />
      </mask>
      <rect x=".3" y="5" width="19.7" height="15" rx="3.4" fill={ink} mask={`url(#${maskId})`} />
      <path d={SPARK_PATH} fill={ink} stroke={ink} strokeWidth="1.3" />
    </svg>
  )
}
