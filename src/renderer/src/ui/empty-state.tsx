/*
 * Fills the place of missing content with an icon, a title, a description and up to two buttons.
 * The variant decides where these come from: no-results supplies its own texts and builds its
 * button from onClear, otherwise the caller's texts, primary and secondary are used. A title,
 * description or button that ends up missing leaves no markup behind.
 */
import type { ReactNode } from 'react'
import { useT } from '../i18n.tsx'
import { Button, type ButtonVariant } from './button.tsx'
import { cn } from './cn.ts'
import { Icon, type IconName } from './icon.tsx'
import { TONE_CLASSES } from './tone.ts'

export interface EmptyStateAction {
  label: string
  onClick: () => void
  /**
   * Left out while busy.
   */
  icon?: IconName | undefined
  busy?: boolean | undefined
}

export interface EmptyStateProps {
  /** first-use says what to do when nothing exists yet; no-results is for a search or filter that matched nothing. */
  variant?: 'first-use' | 'no-results' | undefined
  icon?: IconName | undefined
  title?: ReactNode
  description?: ReactNode
  /**
   * Ignored by no-results, as is secondary.
   */
  primary?: EmptyStateAction | undefined
  secondary?: EmptyStateAction | undefined
  /**
   * Read by no-results alone, which draws no button without it.
   */
  onClear?: (() => void) | undefined
  /**
   * Drawn below the buttons in either variant.
   */
  action?: ReactNode
  compact?: boolean | undefined
  className?: string | undefined
}

function ActionButton({
  label,
  onClick,
  icon,
  busy,
  variant,
}: EmptyStateAction & { variant: ButtonVariant }) {
  // The handler is called without arguments, so a callback with an optional parameter does not
  // receive the click event by accident.
  return (
    <Button variant={variant} size="sm" busy={busy} onClick={() => onClick()}>
      {icon && !busy && <Icon name={icon} size={14} />}
      {label}
    </Button>
  )
}

export function EmptyState({
  variant,
  primary,
  secondary,
  onClear,
  action,
  compact,
  className,
  ...given
}: EmptyStateProps) {
  const t = useT()
  // An omitted variant behaves as first-use.
  const noResults = variant === 'no-results'
  // Only null and undefined bring in the default, so an empty string removes the title. Outside
  // no-results the default is false, which draws no heading.
  const title = given.title ?? (noResults && t('ui.noResults'))
  const description = given.description ?? (noResults && t('ui.noResultsHint'))
  const first = noResults ? undefined : primary
  // Clearing takes the second slot and thus the outline look; no-results has no first button.
  const second = noResults ? onClear && { label: t('ui.clearSearch'), onClick: onClear } : secondary

  return (
    <div
      className={cn(
        'flex animate-fade-in flex-col items-center justify-center gap-1.5 text-center',
        compact ? 'px-3 py-4' : 'px-6 py-8',
        className,
      )}
    >
      <span
        className={cn(
          'mb-1 grid size-10 shrink-0 place-items-center rounded-full',
          noResults ? 'bg-surface-3 text-ink-3' : TONE_CLASSES.brand,
        )}
      >
        <Icon name={given.icon ?? (noResults ? 'searchX' : 'inbox')} size={20} />
      </span>
      {title && <h3 className="font-display text-heading font-semibold text-balance text-ink">{title}</h3>}
      {description && <p className="max-w-68 text-body text-pretty text-ink-3">{description}</p>}
      {(first || second) && (
        <div className="mt-2 flex flex-wrap justify-center gap-2">
          {first && <ActionButton variant="default" {...first} />}
          {second && <ActionButton variant="outline" {...second} />}
        </div>
      )}
      {action && <div className="mt-2">{action}</div>}
    </div>
  )
}
