/*
 * Builds a button that shows only an icon on top of Button, with a tooltip around it unless
 * noTooltip is set. Both loading and busy swap the icon for a spinner, but loading disables the
 * button while busy makes it inactive.
 */
import type { ReactNode } from 'react'
import { Button, type ButtonProps, EXPANDED_CLASS } from './button.tsx'
import { cn } from './cn.ts'
import { Icon, type IconName } from './icon.tsx'
import type { TooltipSide } from './placement.ts'
import { Spinner } from './spinner.tsx'
import { Tooltip } from './tooltip.tsx'

export interface IconButtonProps extends Omit<ButtonProps, 'children' | 'size'> {
  icon: IconName
  /** The accessible name and the tooltip. */
  label: string
  /**
   * Only displayed in the tooltip; nothing here listens for the keys.
   */
  shortcut?: string | undefined
  size?: 'icon' | 'iconSm' | 'sm' | undefined
  iconSize?: number | undefined
  tooltipSide?: TooltipSide | undefined
  /** For a button whose label is already visible beside it. */
  noTooltip?: boolean | undefined
  /** Makes the button a toggle. */
  pressed?: boolean | undefined
  /** Decoration in the top right corner, such as a status dot. */
  badge?: ReactNode
}

export function IconButton({
  icon,
  label,
  shortcut,
  size = 'icon',
  iconSize = size === 'iconSm' ? 14 : 16,
  variant = 'ghost',
  tooltipSide = 'top',
  noTooltip,
  pressed,
  badge,
  loading,
  busy,
  inactive,
  disabled,
  className,
  ...props
}: IconButtonProps) {
  // Only null and undefined mean no badge, so the number 0 is still drawn.
  const hasBadge = badge !== null && badge !== undefined
  // The remaining props are spread last, so an aria-label given by the caller beats label. An
  // undefined pressed leaves aria-pressed out, while false still marks the button as a toggle that
  // is off.
  const button = (
    <Button
      variant={variant}
      size={size}
      disabled={disabled || loading}
      inactive={inactive || busy}
      aria-busy={loading || busy || undefined}
      aria-label={label}
      aria-pressed={pressed}
      className={cn(
        size === 'sm' && 'w-9 px-0',
        hasBadge && 'relative',
        pressed && EXPANDED_CLASS,
        className,
      )}
      {...props}
    >
      {loading || busy ? <Spinner size={iconSize} /> : <Icon name={icon} size={iconSize} />}
      {hasBadge && (
        <span
          aria-hidden
          className="pointer-events-none absolute top-0.5 right-0.5 flex text-micro leading-none"
        >
          {badge}
        </span>
      )}
    </Button>
  )
  // The label still reaches assistive technology through aria-label.
  if (noTooltip) return button
  return (
    <Tooltip label={label} shortcut={shortcut} side={tooltipSide}>
      {button}
    </Tooltip>
  )
}
