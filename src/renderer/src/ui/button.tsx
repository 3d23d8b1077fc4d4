import type { ComponentProps, MouseEvent } from 'react'
import { cn } from './cn.ts'
import { Spinner } from './spinner.tsx'

const SOLID = 'text-on-solid hover:shadow-soft hover:brightness-110'

const VARIANTS = {
  default: `bg-linear-to-b/srgb from-brand-1 to-brand-2 bg-origin-border ${SOLID}`,
  outline: 'border-line-strong bg-surface text-ink hover:bg-raised hover:shadow-soft',
  ghost: 'text-ink-3 hover:bg-surface-3 hover:text-ink',
  subtle: 'border-line bg-surface-2 text-ink-2 hover:bg-surface-3 hover:text-ink',
  destructive: `bg-danger ${SOLID}`,
  live: `bg-live ${SOLID}`,
  cue: `bg-cue ${SOLID}`,
}

const SIZES = {
  sm: 'h-8 px-2.5',
  default: 'h-9 px-3',
  lg: 'h-12 rounded-cta px-4 text-title',
  icon: 'size-9',
  iconSm: 'size-7 rounded-inner',
}

export type ButtonVariant = keyof typeof VARIANTS
export type ButtonSize = keyof typeof SIZES

/** The one look of whatever is open or switched on. */
export const EXPANDED_CLASS = 'bg-brand-tint bg-none text-brand-ink hover:bg-brand-tint hover:text-brand-ink'

interface ButtonLook {
  variant?: ButtonVariant | undefined
  size?: ButtonSize | undefined
}

export function buttonVariants({ variant = 'default', size = 'default' }: ButtonLook): string {
  return cn(
    'inline-flex shrink-0 items-center justify-center gap-1.5 rounded-field border border-transparent',
    'text-body font-semibold whitespace-nowrap select-none',
    'transition active:scale-(--press-scale) active:duration-(--duration-press)',
    'disabled:pointer-events-none disabled:opacity-50 aria-disabled:opacity-50 aria-disabled:active:scale-100',
    VARIANTS[variant],
    SIZES[size],
  )
}

export interface ButtonProps extends ComponentProps<'button'>, ButtonLook {
  loading?: boolean | undefined
  /** Like `disabled`, but the button keeps the focus: on the page behind it the next Enter would be Take. */
  inactive?: boolean | undefined
  /** Inactive, with a spinner. */
  busy?: boolean | undefined
  /** For the trigger of a popover or menu: whether that is open. */
  expanded?: boolean | undefined
}

/** Also keeps a submit button from sending its form. */
const ignoreClick = (event: MouseEvent) => event.preventDefault()

export function Button({
  variant,
  size,
  loading,
  busy,
  inactive,
  onClick,
  expanded,
  type = 'button',
  disabled,
  className,
  children,
  ...props
}: ButtonProps) {
  const held = inactive || busy
  const spinning = loading || busy
  return (
    <button
      type={type}
      disabled={disabled || loading}
      aria-disabled={held || undefined}
      aria-busy={spinning || undefined}
      onClick={held ? ignoreClick : onClick}
      aria-expanded={expanded}
      className={cn(
        buttonVariants({ variant, size }),
        spinning && 'cursor-progress',
        expanded && EXPANDED_CLASS,
        className,
      )}
      {...props}
    >
      {spinning && <Spinner />}
      {children}
    </button>
  )
}
