// Every acceptable entry is reported at once. What is not acceptable yet stays in its field, and changes nothing.
import { parseColor, HEX6_COLOR_RE } from '#core/color.ts'
import { MEDIA_FITS, type MediaFit } from '#core/decks/design.ts'
import { clamp } from '#core/numbers.ts'
import { type MessageKey, useT } from '../../../i18n.tsx'
import { ChoiceField, ColorSwatch, Field, Input, RangeField } from '../../../ui/index.ts'
import { useTypedText } from '../../../utils/hooks/use-typed-text.ts'
import { alphaOf, opaque, withAlpha } from './alpha.ts'

/** `key` names the field, so that a run of its reports is one undo step. */
export type Report<Value> = (value: Value, key?: string) => void

interface Labelled<Value> {
  label: string
  value: Value
  onChange: (value: Value) => void
}

export function HexColor({ label, value, onChange, id }: Labelled<string> & { id?: string }) {
  const { text, type, drop } = useTypedText(opaque(value))
  function edit(entry: string) {
    type(entry)
    const color = parseColor(entry, HEX6_COLOR_RE)
    if (color) onChange(color)
  }
  return (
    <div className="flex gap-2">
      <ColorSwatch value={opaque(value)} label={label} onChange={onChange} className="size-8" />
      <Input
        id={id}
        inputSize="sm"
        aria-label={label}
        value={text}
        spellCheck={false}
        autoComplete="off"
        onChange={(event) => edit(event.target.value)}
        onBlur={drop}
        className="font-mono text-caption"
      />
    </div>
  )
}

export function ColorField(props: Labelled<string>) {
  return (
    <Field label={props.label}>
      <HexColor {...props} />
    </Field>
  )
}

/** A fraction, shown in percent. */
export function PercentField({ label, value, least = 0, onChange }: Labelled<number> & { least?: number }) {
  const percent = Math.round(value * 100)
  return (
    <RangeField
      label={label}
      value={percent}
      range={[least, 100, 5]}
      shown={`${percent}%`}
      onChange={(next) => onChange(next / 100)}
    />
  )
}

/** A fill's colour and its opacity; each control keeps what the other has set. */
export function fillEditing(fill: string, report: Report<string>) {
  return {
    color: { value: fill, onChange: (color: string) => report(withAlpha(color, alphaOf(fill)), 'fill') },
    opacity: {
      value: alphaOf(fill),
      onChange: (alpha: number) => report(withAlpha(fill, alpha), 'fillAlpha'),
    },
  }
}

export function NumberField({
  label,
  value,
  min,
  max,
  onChange,
}: Labelled<number> & { min: number; max: number }) {
  const { text, type, drop } = useTypedText(String(value))
  function edit(entry: string) {
    if (!entry.trim() || !Number.isFinite(Number(entry))) return type(entry)
    const number = Math.round(clamp(Number(entry), min, max)) + 0
    // The digits stay, or the 1 of 1200 would become the least width before the rest is typed.
    type(entry, String(number))
    onChange(number)
  }
  return (
    <Field label={label}>
      <Input
        inputSize="sm"
        inputMode="numeric"
        value={text}
        onChange={(event) => edit(event.target.value)}
        onBlur={drop}
        className="tabular-nums"
      />
    </Field>
  )
}

const FIT_LABEL: Record<MediaFit, MessageKey> = {
  contain: 'deckEditor.fitContain',
  cover: 'deckEditor.fitCover',
  fill: 'deckEditor.fitFill',
}

export function FitField(props: Omit<Labelled<MediaFit>, 'label'>) {
  const t = useT()
  const options = MEDIA_FITS.map((value) => ({ value, label: t(FIT_LABEL[value]) }))
  return <ChoiceField label={t('deckEditor.fit')} options={options} {...props} />
}
