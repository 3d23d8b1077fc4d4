/*
 * Renders one choice out of a few options as a radio group of buttons, with a single thumb that
 * slides behind the chosen one. The caller owns the value: a click or a navigation key only
 * reports through onChange, and the look follows when the new value comes back as a prop. The
 * data-value attribute ties the parts together, since useSlidingIndicator is given its name and
 * the key handler finds the button to focus by it.
 */
import type { KeyboardEvent } from 'react'
import { widgetOwnsNavKeys } from '../utils/input/focus-modality.ts'
import { cn } from './cn.ts'
import { Icon, type IconName } from './icon.tsx'
import { rove, type RovingMove } from './roving.ts'
import { TONE_CLASSES } from './tone.ts'
import { useSlidingIndicator } from './use-sliding-indicator.ts'

export interface SegmentedOption<Value extends string = string> {
  value: Value
  label: string
  icon?: IconName | undefined
  /** The label then names the option and is its native tooltip. */
  iconOnly?: boolean | undefined
  count?: number | undefined
  disabled?: boolean | undefined
}

export interface SegmentedProps<Value extends string = string> {
  value: Value
  onChange: (value: Value) => void
  options: readonly SegmentedOption<Value>[]
  /** Needed inside a Field too, which gives only the visible label. */
  ariaLabel?: string | undefined
  size?: 'default' | 'sm' | undefined
  fullWidth?: boolean | undefined
  className?: string | undefined
}

/**
 * Both axes move through the same order, whatever way the options are laid out. A key that is not
 * listed gives undefined, which the handler takes as no move.
 */
const MOVES: Record<string, RovingMove> = {
  ArrowRight: 'next',
  ArrowDown: 'next',
  ArrowLeft: 'previous',
  ArrowUp: 'previous',
  Home: 'first',
  End: 'last',
}

/** The thumb's inset is a clear border, so that its box is the option's own and the control as tall as a field. */
const INSET = 'rounded-field border-2 border-transparent bg-clip-padding'

export function Segmented<Value extends string>({
  value,
  onChange,
  options,
  ariaLabel,
  size = 'default',
  fullWidth,
  className,
}: SegmentedProps<Value>) {
  // While measured is false the checked button paints the thumb's colour itself, so the choice can
  // be seen before the sliding thumb has its place.
  const { ref, style, measured } = useSlidingIndicator(value, { attr: 'data-value', axis: 'both' })
  const enabled = options.filter((option) => !option.disabled).map((option) => option.value)
  // The group is one stop for Tab. With a disabled, b and c enabled and the value a, enabled is
  // [b, c] and the stop is b, so the group can still be reached. With every option disabled there
  // is no stop.
  const tabStop = enabled.includes(value) ? value : enabled[0]

  function onKeyDown(event: KeyboardEvent) {
    const move = MOVES[event.key]
    const next = move && rove(enabled, value, move)
    // Nothing is cancelled before this check, so a key that makes no move here still reaches the
    // page and the handlers further up.
    if (next === undefined || !widgetOwnsNavKeys(event.target)) return
    event.preventDefault()
    event.stopPropagation()
    // Focus and choice move together. Landing on the current value moves the focus but reports
    // nothing, whereas a click on the checked option does report it again.
    if (next !== value) onChange(next)
    // Values are free strings, and a quote or backslash in one would break the selector without
    // the escape. A button with tabIndex -1 can still be focused from code, so this need not wait
    // for the new value to be rendered.
    event.currentTarget.querySelector<HTMLElement>(`[data-value="${CSS.escape(next)}"]`)?.focus()
  }

  return (
    // oxlint-disable-next-line jsx-a11y/interactive-supports-focus -- the options take the focus, not the group
    <div
      ref={ref}
      role="radiogroup"
      aria-label={ariaLabel}
      onKeyDown={onKeyDown}
      className={cn(
        'relative inline-flex max-w-full shrink-0 scrollbar-none overflow-x-auto rounded-field bg-track',
        fullWidth ? 'w-full' : 'w-fit',
        className,
      )}
    >
      <span
        aria-hidden
        style={style}
        className={cn('pointer-events-none absolute top-0 left-0 bg-thumb', INSET)}
      />
      {options.map((option) => {
        const checked = option.value === value
        return (
          <button
            key={option.value}
            type="button"
            role="radio"
            aria-checked={checked}
            aria-label={option.iconOnly ? option.label : undefined}
            title={option.iconOnly ? option.label : undefined}
            data-value={option.value}
            tabIndex={option.value === tabStop ? 0 : -1}
            disabled={option.disabled}
            onClick={() => onChange(option.value)}
            className={cn(
              'relative flex shrink-0 items-center justify-center gap-1.5 font-semibold whitespace-nowrap',
              '-outline-offset-2 transition-[color] disabled:opacity-40',
              INSET,
              size === 'sm' ? 'h-8 text-2xs' : 'h-9 text-caption',
              option.iconOnly || fullWidth ? 'px-2' : 'px-3',
              fullWidth && 'flex-1',
              checked ? ['text-ink', !measured && 'bg-thumb'] : 'text-ink-3 enabled:hover:text-ink',
            )}
          >
            {option.icon && <Icon name={option.icon} size={size === 'sm' ? 13 : 14} />}
            {!option.iconOnly && option.label}
            {option.count !== undefined && (
              <span
                data-count
                className={cn(
                  'min-w-4 rounded-full px-1 py-px text-micro tabular-nums',
                  checked ? TONE_CLASSES.brand : 'bg-track',
                )}
              >
                {option.count}
              </span>
            )}
          </button>
        )
      })}
    </div>
  )
}
