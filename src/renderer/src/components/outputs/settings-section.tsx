/*
 * Frames a group of related settings with an icon, a heading and a hint, and puts the given
 * controls below.
 */
import type { ReactNode } from 'react'
import { Icon, type IconName } from '../../ui/index.ts'

interface SettingsSectionProps {
  icon: IconName
  title: string
  hint: string
  children?: ReactNode
}

/** The options that an output has only for its destination or its type. */
export function SettingsSection({ icon, title, hint, children }: SettingsSectionProps) {
  // The title is also the group's accessible name, by which screen readers and the tests find it.
  return (
    <div role="group" aria-label={title} className="flex flex-col gap-3 rounded-cta bg-surface p-3">
      <div className="flex flex-col gap-1">
        <h3 className="flex items-center gap-1.5 eyebrow">
          <Icon name={icon} size={14} />
          {title}
        </h3>
        <p className="text-caption text-ink-3">{hint}</p>
      </div>
      {children}
    </div>
  )
}
