/*
 * Draws one button of the rail with its tooltip, and optionally a caption, a count and a dot.
 * State comes in through props alone. What is not named here goes on to the button element, which
 * is how callers add an id, a click handler or further ARIA attributes. The data-rail-item mark is
 * what the rail's arrow keys look for, so without it a button would be passed over.
 */
import type { ComponentProps, ReactNode } from 'react'
import { cn, Dot, Icon, type IconName, Tooltip } from '../../ui/index.ts'

export interface RailButtonProps extends Omit<ComponentProps<'button'>, 'children'> {
  icon: IconName
  /**
   * The accessible name. Caption and badge are hidden from assistive technology, so this text has
   * to be enough without them.
   */
  label: string
  /** Without one the button is a compact tile. */
  caption?: string | undefined
  /**
   * Falls back to the label when left out or undefined.
   */
  tooltip?: ReactNode
  /** Its section or mode is what the window shows. */
  active?: boolean | undefined
  /** Its popover is open. */
  expanded?: boolean | undefined
  /**
   * Shown from 1 upwards, and as 99+ from 100.
   */
  badge?: number | undefined
  /** A background class, such as `bg-warning`. */
  dot?: string | false | undefined
  /**
   * Has no effect without a dot.
   */
  dotPulse?: boolean | undefined
}

/**
 * The rest props are spread last and so win over the attributes set before them, while className
 * is taken out and merged with the button's own classes. The caption shows from a window height of
 * 821 px; below that the tile keeps its 11-unit width and only the icon remains. When a button is
 * both active and expanded, it keeps the active look.
 */
export function RailButton({
  icon,
  label,
  caption,
  tooltip = label,
  active,
  expanded,
  badge = 0,
  dot,
  dotPulse,
  className,
  ...props
}: RailButtonProps) {
  return (
    <Tooltip label={tooltip} side="right">
      <button
        type="button"
        data-rail-item
        aria-label={label}
        aria-current={active ? 'page' : undefined}
        aria-expanded={expanded}
        className={cn(
          'relative flex min-h-9 shrink-0 flex-col items-center justify-center gap-0.75 rounded-cta -outline-offset-2 transition',
          'short:min-h-8',
          caption ? 'w-11 [@media(min-height:821px)]:w-13 [@media(min-height:821px)]:py-1.5' : 'w-10',
          active
            ? 'bg-brand-tint text-brand-ink ring ring-brand-ink/28 ring-inset'
            : 'text-ink-3 hover:bg-surface-3 hover:text-ink',
          expanded && !active && 'bg-surface-3 text-ink',
          className,
        )}
        {...props}
      >
        <Icon name={icon} size={18} />
        {caption && (
          <span
            aria-hidden
            className="max-w-full truncate text-micro leading-3 font-medium [@media(max-height:820px)]:hidden"
          >
            {caption}
          </span>
        )}
        {badge > 0 && (
          <span
            aria-hidden
            className="pointer-events-none absolute top-0.5 right-1 h-3.5 min-w-3.5 rounded-full bg-frame-ink px-0.75 text-micro leading-3.5 font-bold text-frame tabular-nums"
          >
            {badge > 99 ? '99+' : badge}
          </span>
        )}
        {dot && (
          <Dot
            tone="neutral"
            pulse={dotPulse}
            className={cn('pointer-events-none absolute top-1.5 right-1.5 ring-2 ring-frame', dot)}
          />
        )}
      </button>
    </Tooltip>
  )
}
