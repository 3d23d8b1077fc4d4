import type { ReactNode } from 'react'
import { useT } from '../../i18n.tsx'
import { Button, Icon } from '../../ui/index.ts'
import { aimDoubleClick } from '../../utils/input/double-click.ts'

interface SelectionBarProps {
  count: number
  onClear: () => void
  /** What the list can do with the picked rows. */
  children?: ReactNode
}

/** The band over a list while rows are picked. */
export function SelectionBar({ count, onClear, children }: SelectionBarProps) {
  const t = useT()
  const label = t('ui.selected', { count })
  return (
    <section
      aria-label={label}
      // Its buttons take it away, and the first row comes under the pointer.
      onClickCapture={aimDoubleClick}
      className="@container flex shrink-0 animate-fade-in flex-wrap items-center justify-end gap-1 border-b bg-brand-tint py-1 pr-1.5 pl-3"
    >
      <span
        aria-live="polite"
        className="min-w-0 grow truncate text-caption leading-7 font-semibold text-brand-ink"
      >
        {label}
      </span>
      <div className="flex items-center gap-1">
        {children}
        <Button
          variant="ghost"
          size="sm"
          aria-label={t('ui.clearSelection')}
          title={t('ui.clearSelection')}
          className="h-7 px-1.5 text-caption"
          onClick={() => onClear()}
        >
          <Icon name="x" size={14} className="@min-[400px]:hidden" />
          <span className="@max-[400px]:hidden">{t('ui.clearSelection')}</span>
        </Button>
      </div>
    </section>
  )
}
