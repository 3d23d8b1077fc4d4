/*
 * Puts a full-width segmented control in a labelled field, and gives the control the same label by
 * `ariaLabel`, so the visible and the spoken name stay alike.
 */
import { Field } from './field.tsx'
import { Segmented, type SegmentedProps } from './segmented.tsx'

interface ChoiceFieldProps<Value extends string> extends Pick<
  SegmentedProps<Value>,
  'value' | 'options' | 'onChange' | 'size' | 'className'
> {
  label: string
  hint?: string | undefined
}

export function ChoiceField<Value extends string>({
  label,
  hint,
  size = 'sm',
  ...props
}: ChoiceFieldProps<Value>) {
  return (
    <Field label={label} hint={hint}>
      <Segmented fullWidth size={size} ariaLabel={label} {...props} />
    </Field>
  )
}
