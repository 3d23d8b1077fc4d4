/*
 * Wraps a small Switch and its text in one label element, so a press on the text also toggles the
 * switch, with no ids to connect them.
 */
import { cn } from './cn.ts'
import { Switch } from './switch.tsx'

interface SwitchRowProps {
  label: string
  checked: boolean
  onChange: (checked: boolean) => unknown
  disabled?: boolean
  className?: string
}

/** A small switch with its label after it. */
export function SwitchRow({ label, checked, onChange, disabled, className }: SwitchRowProps) {
  return (
    <label className={cn('flex min-h-6 w-fit items-center gap-2', className)}>
      <Switch size="sm" checked={checked} disabled={disabled} onCheckedChange={onChange} />
      {label}
    </label>
  )
}
