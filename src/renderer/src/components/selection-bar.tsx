/*
 * Draws a band with the number of picked rows, the caller's own actions and a button that clears
 * the picks. It keeps no state and does not hide itself at 0, so the list that owns the picks
 * decides when to mount it.
 */
import type { ReactNode } from 'react'
import { useT } from '../i18n.tsx'
import { Button } from '../ui/index.ts'

interface SelectionBarProps {
  count: number
  onClear: () => void
  /** What the list can do with the picked rows. */
  children?: ReactNode
}

/** The band over a list while rows are picked. */
export function SelectionBar({ count, onClear, children }: SelectionBarProps) {
  const t = useT()
  // One text serves as the section's name and as the live region, so screen readers can announce
  // each new count.
  const label = t('ui.selected', { count })
  return (
    <section
      aria-label={label}
      className="flex shrink-0 animate-fade-in flex-wrap items-center justify-end gap-1 border-b bg-brand-tint py-1 pr-1.5 pl-3"
    >
      <span
        aria-live="polite"
        className="mr-auto pr-1 text-caption leading-7 font-semibold whitespace-nowrap text-brand-ink"
      >
        {label}
      </span>
      {children}
      <Button variant="ghost" size="sm" className="h-7 px-2 text-caption" onClick={() => onClear()}>
        {t('ui.clearSelection')}
      </Button>
    </section>
  )
}
