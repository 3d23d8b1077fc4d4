import type { AnimationEvent } from 'react'
import { cn } from './cn.ts'
import { DOT_CLASSES, type Tone } from './tone.ts'

export interface DotProps {
  /** off is the faint dot of something that holds nothing. */
  tone: Tone | 'off'
  pulse?: boolean | undefined
  /** Without it the dot is decoration. */
  label?: string | undefined
  className?: string | undefined
}

/** All pulsing dots of the window beat together, whenever each appeared. */
function joinPulse({ currentTarget }: AnimationEvent): void {
  for (const animation of currentTarget.getAnimations()) animation.startTime = 0
}

/** The smallest form of a state. */
export function Dot({ tone, pulse, label, className }: DotProps) {
  return (
    <span
      {...(label ? { role: 'img', 'aria-label': label } : { 'aria-hidden': true })}
      onAnimationStart={joinPulse}
      className={cn(
        'size-1.75 shrink-0 rounded-full',
        tone === 'off' ? 'bg-line-strong' : DOT_CLASSES[tone],
        pulse && 'animate-pulse',
        className,
      )}
    />
  )
}
