import type { ReactNode } from 'react'
import { cn, Icon, type IconName, Switch } from '../../ui/index.ts'

interface SettingsSectionProps {
  icon: IconName
  title: string
  hint: string
  children?: ReactNode
}

/** The options that an output has only for its destination or its type. */
export function SettingsSection({ icon, title, hint, children }: SettingsSectionProps) {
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

interface SwitchRowProps {
  label: string
  checked: boolean
  onChange: (checked: boolean) => unknown
  className?: string
}

export function SwitchRow({ label, checked, onChange, className }: SwitchRowProps) {
  return (
    <label className={cn('flex min-h-6 w-fit items-center gap-2', className)}>
      <Switch size="sm" checked={checked} onCheckedChange={onChange} />
      {label}
    </label>
  )
}
