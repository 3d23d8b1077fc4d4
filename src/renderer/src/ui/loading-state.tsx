/*
 * Draws a spinner beside a label in a status region, so screen readers announce the wait politely.
 */
import { cn } from './cn.ts'
import { Spinner } from './spinner.tsx'

export function LoadingState({ label, className }: { label: string; className?: string | undefined }) {
  return (
    <div role="status" className={cn('flex items-center gap-2 text-body text-ink-3', className)}>
      <Spinner />
      {label}
    </div>
  )
}
