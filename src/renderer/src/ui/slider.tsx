import type { ComponentProps, CSSProperties } from 'react'
import { clampNumber } from '#core/parse.ts'
import { cn } from './cn.ts'

export interface SliderProps extends Omit<ComponentProps<'input'>, 'type' | 'value' | 'onChange' | 'size'> {
  value: number
  onValueChange: (value: number) => void
  /** live is for the transport of what is on air. */
  tone?: 'brand' | 'live' | undefined
}

export function Slider({ value, onValueChange, tone = 'brand', className, style, ...props }: SliderProps) {
  const min = Number(props.min ?? 0)
  const share = clampNumber((value - min) / (Number(props.max ?? 100) - min), 0, 1, 0)
  return (
    <input
      type="range"
      // Without it the steps would be counted from whichever value came first.
      min={min}
      value={value}
      onChange={(event) => onValueChange(Number(event.target.value))}
      style={{ '--filled': `${share * 100}%`, ...style } as CSSProperties}
      className={cn(
        'slider h-5 w-full min-w-0 cursor-pointer rounded-inner disabled:cursor-default disabled:opacity-40',
        tone === 'live' ? 'text-live-signal' : 'text-brand-1',
        className,
      )}
      {...props}
    />
  )
}
