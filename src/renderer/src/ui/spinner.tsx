/*
 * Draws a turning three-quarter circle in the current text colour, hidden from assistive
 * technology, so any spoken loading message has to come from the surroundings.
 */
import { cn } from './cn.ts'

export function Spinner({
  size = 16,
  className,
}: {
  size?: number | undefined
  className?: string | undefined
}) {
  return (
    <svg
      aria-hidden
      width={size}
      height={size}
      viewBox="0 0 24 24"
      className={cn('shrink-0 animate-spin', className)}
    >
      <path
        d="M21 12a9 9 0 1 1-9-9"
        fill="none"
        stroke="currentColor"
        strokeWidth="2.5"
        strokeLinecap="round"
      />
    </svg>
  )
}
