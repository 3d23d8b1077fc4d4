/*
 * Shows a notice in a tinted box: an icon, the text, and room for an action at the end. The tone
 * picks both the icon and the colors.
 */
import type { ReactNode } from 'react'
import { cn } from './cn.ts'
import { Icon } from './icon.tsx'
import { TONE_CLASSES } from './tone.ts'

/**
 * The keys are the tones that callers may pass. `as const` keeps each icon name a literal type
 * rather than a plain string.
 */
const TONES = {
  warning: { icon: 'alert', look: `border-warning/40 ${TONE_CLASSES.warning}` },
  danger: { icon: 'alertCircle', look: `border-danger/50 ${TONE_CLASSES.danger}` },
  info: { icon: 'info', look: 'border-line bg-surface-2 text-ink-2' },
} as const

export interface CalloutProps {
  tone?: keyof typeof TONES | undefined
  /** alert for an error that the operator must see now, status for a notice. */
  role?: 'alert' | 'status' | undefined
  /** A small button at the end, such as Retry. */
  action?: ReactNode
  className?: string | undefined
  children: ReactNode
}

/**
 * Without a `role` the box is plain content and is not announced as a live region. The `min-w-0`
 * classes let long words wrap instead of pushing the action out.
 */
export function Callout({ tone = 'warning', role, action, className, children }: CalloutProps) {
  return (
    <div
      role={role}
      className={cn(
        'flex items-start gap-2.5 rounded-field border px-3 py-2.5 text-body',
        TONES[tone].look,
        className,
      )}
    >
      <div className="flex min-w-0 flex-1 gap-2.5 self-center">
        <Icon name={TONES[tone].icon} size={16} className="mt-px" />
        <div className="min-w-0 flex-1 wrap-break-word">{children}</div>
      </div>
      {action && <div className="-my-1 -mr-1.5 flex shrink-0 self-center">{action}</div>}
    </div>
  )
}
