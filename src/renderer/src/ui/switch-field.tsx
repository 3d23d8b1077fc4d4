import { Field } from './field.tsx'
import { Switch } from './switch.tsx'

interface SwitchFieldProps {
  label: string
  hint?: string | undefined
  checked: boolean
  onChange: (checked: boolean) => void
}

export function SwitchField({ label, hint, checked, onChange }: SwitchFieldProps) {
  return (
    <Field layout="inline" label={label} hint={hint}>
      <Switch checked={checked} onCheckedChange={onChange} />
    </Field>
  )
}
