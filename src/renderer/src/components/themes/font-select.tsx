import { useMemo } from 'react'
import { customFontStack } from '#core/themes/custom-font.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { Field, NativeSelect, Select } from '../../ui/index.ts'
import { FONT_FAMILIES, FONT_WEIGHTS, type FontChoice, fontLabel } from './font-choices.ts'

/** The built-in choices, then the font library. */
export function useFontFamilies(): readonly FontChoice[] {
  const customFonts = useStore((state) => state.customFonts)
  return useMemo(
    () => [
      ...FONT_FAMILIES,
      ...customFonts.map(({ family, category }) => ({
        label: family,
        value: customFontStack(family, category),
      })),
    ],
    [customFonts],
  )
}

/** Stands for the first choice of an optional field; no stack or weight can be written so. */
const ABSENT = '_absent'

interface FontSelectProps {
  value: string | undefined
  /** Offered even when the font library no longer has them, so that they can be seen and kept. */
  inUse: readonly (string | undefined)[]
  /** The name of such a font; its whole stack unless given. */
  nameOf?: (stack: string) => string
  /** Makes the field optional, and names its first choice. */
  absent?: string
  onChange: (stack: string | undefined) => void
}

export function FontSelect({ value, inUse, nameOf = String, absent, onChange }: FontSelectProps) {
  const t = useT()
  const labels = new Map(useFontFamilies().map(({ value: stack }) => [stack, fontLabel(stack, t)]))
  for (const stack of inUse) if (stack && !labels.has(stack)) labels.set(stack, nameOf(stack))
  return (
    <Field label={t('themeEditor.font')}>
      <Select
        size="sm"
        value={value ?? ABSENT}
        onValueChange={(stack) => onChange(stack === ABSENT ? undefined : stack)}
      >
        {absent && <option value={ABSENT}>{absent}</option>}
        {[...labels].map(([stack, label]) => (
          <option key={stack} value={stack} style={{ fontFamily: stack }}>
            {label}
          </option>
        ))}
      </Select>
    </Field>
  )
}

interface WeightSelectProps {
  label: string
  value: number | undefined
  absent?: string
  onChange: (weight: number | undefined) => void
}

export function WeightSelect({ label, value, absent, onChange }: WeightSelectProps) {
  // A native select would show its first option for a stored weight that is not on offer.
  const weights = new Set<string>([...FONT_WEIGHTS, ...(value ? [String(value)] : [])])
  return (
    <Field label={label}>
      <NativeSelect
        size="sm"
        value={value ?? ABSENT}
        onValueChange={(weight) => onChange(weight === ABSENT ? undefined : Number(weight))}
      >
        {absent && <option value={ABSENT}>{absent}</option>}
        {[...weights].map((weight) => (
          <option key={weight}>{weight}</option>
        ))}
      </NativeSelect>
    </Field>
  )
}
