/*
 * Places a Switch in an inline Field with a label and hint; the state stays with the caller, who
 * gets the wanted value through onChange.
 */
import { Field } from './field.tsx'
import { Switch } from './switch.tsx'

interface SwitchFieldProps {
  label: string
  hint?: string | undefined
  checked: boolean
  disabled?: boolean | undefined
  onChange: (checked: boolean) => void
}

export function SwitchField({ label, hint, checked, disabled, onChange }: SwitchFieldProps) {
  return (
    <Field layout="inline" label={label} hint={hint}>
      <Switch checked={checked} disabled={disabled} onCheckedChange={onChange} />
    </Field>
  )
}
