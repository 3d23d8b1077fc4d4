/*
 * Puts a segmented control in a labelled field and repeats the label as its accessible name, with
 * the small size as the default.
 */
import { Field, Segmented, type SegmentedProps } from '../../ui/index.ts'

interface ChoiceFieldProps<Value extends string> extends Pick<
  SegmentedProps<Value>,
  'value' | 'options' | 'onChange' | 'size'
> {
  label: string
}

export function ChoiceField<Value extends string>({ label, size = 'sm', ...props }: ChoiceFieldProps<Value>) {
  return (
    <Field label={label}>
      <Segmented fullWidth size={size} ariaLabel={label} {...props} />
    </Field>
  )
}
