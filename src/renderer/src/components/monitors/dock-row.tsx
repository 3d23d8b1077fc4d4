/*
 * Holds the layout that the dock's rows share: a button that opens the matching library tab, then
 * the row's own tools. The data-dock-row attribute on the wrapper is what keepFocusInRow looks
 * for, so the two must change together.
 */
import type { MouseEvent, ReactNode } from 'react'
import { useT } from '../../i18n.tsx'
import { setLibraryTab } from '../../store/panels.ts'
import type { LibraryTab } from '../../store/state.ts'
import { Button, type ButtonProps, cn, IconButton, type IconName } from '../../ui/index.ts'
import { isKeyboardFocused } from '../../utils/input/focus-modality.ts'
import { LIBRARY_TAB_LABELS } from '../library/library-header.tsx'

interface DockRowProps {
  tab: LibraryTab
  icon: IconName
  /** The height of the row's first line. */
  lineClassName: string
  children: ReactNode
}

export function DockRow({ tab, icon, lineClassName, children }: DockRowProps) {
  const t = useT()
  return (
    <div data-dock-row className="flex items-start gap-1">
      <IconButton
        icon={icon}
        size="iconSm"
        iconSize={15}
        tooltipSide="left"
        label={t('dock.open', { section: t(LIBRARY_TAB_LABELS[tab]) })}
        onClick={() => setLibraryTab(tab)}
        className={cn('text-ink-4', lineClassName)}
      />
      <div className="min-w-0 flex-1">{children}</div>
    </div>
  )
}

/**
 * Takes className out to merge it with the base classes; the other props are spread last and can
 * override the variant.
 */
export function DockKey({ className, ...props }: ButtonProps) {
  return (
    <Button
      variant="subtle"
      className={cn('h-6 max-w-full gap-1.75 rounded-inner px-2 text-caption font-medium', className)}
      {...props}
    />
  )
}

/** For a button that its own click takes away: with the focus on the page, the next Enter would be Take. */
export function keepFocusInRow({ currentTarget: button }: MouseEvent): void {
  // Picks the first button in the row, which is the one DockRow puts before its children and which
  // stays when they change. After a mouse click the focus is left alone.
  if (isKeyboardFocused(button)) button.closest('[data-dock-row]')?.querySelector('button')?.focus()
}
