import { useId } from 'react'
import { cn } from './cn.ts'

export interface BrandMarkProps {
  size?: number | undefined
  className?: string | undefined
}

const SPARK =
  'M18.6 .4C19.15 3.2 20.3 4.35 23.1 4.9C20.3 5.45 19.15 6.6 18.6 9.4C18.05 6.6 16.9 5.45 14.1 4.9C16.9 4.35 18.05 3.2 18.6 .4Z'

/** A projected screen with two lines of a song, and the spark that lights it. */
export function BrandMark({ size = 20, className }: BrandMarkProps) {
  const gradientId = useId()
  const maskId = useId()
  const ink = `url(#${gradientId})`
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
        <path d={SPARK} fill="black" stroke="black" strokeWidth="4.9" />
      </mask>
      <rect x=".3" y="5" width="19.7" height="15" rx="3.4" fill={ink} mask={`url(#${maskId})`} />
      <path d={SPARK} fill={ink} stroke={ink} strokeWidth="1.3" />
    </svg>
  )
}
