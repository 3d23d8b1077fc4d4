/*
 * Draws three small bars in the current text colour, animated while `moving` is true and at fixed
 * heights otherwise.
 */
import { cn } from '../../ui/index.ts'

/**
 * The negative delays start each bar at a different point of the animation, so they move out of
 * step from the first frame. They also serve as keys and so must stay distinct.
 */
const BARS = [
  { delay: '-0.45s', still: 'scale-y-50' },
  { delay: '-0.15s', still: 'scale-y-100' },
  { delay: '-0.7s', still: 'scale-y-50' },
]

/** Only a sign that music plays: nothing of the sound is analysed. */
export function Equalizer({ moving, className }: { moving: boolean; className?: string }) {
  return (
    <span aria-hidden className={cn('flex h-3 shrink-0 gap-0.5', className)}>
      {BARS.map(({ delay, still }) => (
        <span
          key={delay}
          style={{ animationDelay: delay }}
          className={cn('w-0.5 origin-bottom bg-current', still, moving && 'animate-equalizer')}
        />
      ))}
    </span>
  )
}
