import { Field } from './field.tsx'
import { Slider } from './slider.tsx'

export interface RangeFieldProps {
  label: string
  hint?: string | undefined
  value: number
  /** The least, the most and the step. */
  range: readonly [number, number, number]
  /** Stands at the right of the label. Leave it out where the label tells the value. */
  shown?: string | undefined
  onChange: (value: number) => void
}

export function RangeField({
  label,
  hint,
  value,
  range: [min, max, step],
  shown,
  onChange,
}: RangeFieldProps) {
  return (
    <div className="relative min-w-0 tabular-nums">
      <Field label={label} hint={hint} className={shown && '[&>label]:mr-10'}>
        <Slider
          min={min}
          max={max}
          step={step}
          value={value}
          aria-valuetext={shown}
          onValueChange={onChange}
        />
      </Field>
      {shown && (
        <span aria-hidden className="absolute top-0 right-0 text-ink-3">
          {shown}
        </span>
      )}
    </div>
  )
}
