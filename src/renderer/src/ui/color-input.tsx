import { cn } from './cn.ts'
import type { FieldWiring } from './field.tsx'
import { Input } from './input.tsx'
import { toHex } from './to-hex.ts'

export interface ColorSwatchProps {
  /** Any CSS colour; one that cannot be read shows as black and stays as it is until another is picked. */
  value: string
  onChange: (value: string) => void
  label: string
  className?: string | undefined
}

export function ColorSwatch({ value, onChange, label, className }: ColorSwatchProps) {
  return (
    <input
      type="color"
      aria-label={label}
      value={toHex(value)}
      onChange={(event) => onChange(event.target.value)}
      className={cn(
        'size-9 shrink-0 cursor-pointer rounded-field border border-line-strong bg-field p-0.5 transition hover:border-ink-4/60',
        '[&::-webkit-color-swatch]:rounded-inner [&::-webkit-color-swatch]:border-0 [&::-webkit-color-swatch-wrapper]:p-0',
        className,
      )}
    />
  )
}

export interface ColorInputProps extends FieldWiring {
  /** Free text: a hex colour, rgba(…) or a gradient. */
  value: string
  onChange: (value: string) => void
  /** What the swatch shows while the text is half typed. */
  swatch?: string | undefined
  /** Names the swatch. */
  pickLabel: string
  placeholder?: string | undefined
  /** Of the text field. */
  onBlur?: (() => void) | undefined
}

export function ColorInput({ value, swatch = value, onChange, pickLabel, ...props }: ColorInputProps) {
  return (
    <div className="flex gap-2">
      <ColorSwatch value={swatch} onChange={onChange} label={pickLabel} />
      <Input
        value={value}
        onChange={(event) => onChange(event.target.value)}
        spellCheck={false}
        autoComplete="off"
        className="font-mono text-caption"
        {...props}
      />
    </div>
  )
}
