/*
 * Renders the controls of a text style, for text elements and clocks alike. The controls report
 * through `set`, which sends a complete style and not just the changed field. `gradual` binds a
 * control that reports in a run and passes the field's name as key, while `atOnce` binds a single
 * choice and passes none. The controls for the box around a text appear only when `boxed` is set.
 */
import { memo } from 'react'
import { DEFAULT_DESIGN_TEXT_STYLE, type DesignTextStyle } from '#core/decks/design.ts'
import type { AlignKind } from '#core/decks/geometry.ts'
import { compact } from '#core/parse.ts'
import { useT } from '../../../i18n.tsx'
import { ChoiceField, RangeField, SwitchField } from '../../../ui/index.ts'
import { fontLabel } from '../../themes/font-choices.ts'
import { FontSelect, WeightSelect } from '../../themes/font-select.tsx'
import { DESIGN_COLORS } from '../defaults.ts'
import type { ElementPatch } from '../editor-action.ts'
import { ALIGN_SIGNS } from '../labels.ts'
import { ColorField, fillEditing, HexColor, NumberField, PercentField, type Report } from './fields.tsx'

/**
 * Links each value of a style field to its entry in ALIGN_SIGNS. The detour is needed because both
 * fields have a 'center', which is centerH in one and centerV in the other.
 */
const ALIGNMENTS = [
  { field: 'align', label: 'deckEditor.align', signs: { left: 'left', center: 'centerH', right: 'right' } },
  {
    field: 'verticalAlign',
    label: 'deckEditor.verticalAlign',
    signs: { top: 'top', center: 'centerV', bottom: 'bottom' },
  },
] as const

interface TextStyleFieldsProps {
  style: DesignTextStyle
  /** A text has a box to fill and to fit into; a clock has not. */
  boxed: boolean
  /**
   * Has to keep its identity between renders, or the memo has no effect.
   */
  onChange: Report<ElementPatch>
}

/** Memoised: a drag changes the element at every move, but not its style. */
export const TextStyleFields = memo(({ style, boxed, onChange }: TextStyleFieldsProps) => {
  const t = useT()
  // The change is spread last, to win over the current value. Each call starts from the style of
  // this render, so two calls in a row would lose the first change; fields that change together
  // belong in one call. The values are `unknown` and the result is cast, so the caller answers for
  // their types.
  const set = (patch: { [Field in keyof DesignTextStyle]?: unknown }, key?: string) =>
    onChange({ style: compact({ ...style, ...patch }) as DesignTextStyle }, key)
  const atOnce = <Field extends keyof DesignTextStyle>(field: Field) => ({
    value: style[field],
    onChange: (value: DesignTextStyle[Field] | undefined) => set({ [field]: value }),
  })
  const gradual = <Field extends keyof DesignTextStyle>(field: Field) => ({
    value: style[field],
    onChange: (value: DesignTextStyle[Field]) => set({ [field]: value }, field),
  })
  // Stays empty while the style has no fill. The switch for the box fill reads its state from
  // this, and the colour and opacity controls are shown only when it is there.
  const fill = style.fill && fillEditing(style.fill, (next, key) => set({ fill: next }, key))

  // Shrinking has no flag of its own: a minScale below 1 shows the switch as on. Turning it off
  // stores 1, and turning it on stores the default scale, not an earlier one.
  return (
    <>
      <FontSelect
        {...atOnce('fontFamily')}
        inUse={[style.fontFamily]}
        nameOf={(stack) => fontLabel(stack, t)}
      />
      <div className="grid grid-cols-2 gap-2">
        <NumberField label={t('deckEditor.fontSize')} min={8} max={600} {...gradual('fontSize')} />
        <WeightSelect label={t('deckEditor.fontWeight')} {...atOnce('fontWeight')} />
      </div>
      <ColorField label={t('themeEditor.color')} {...gradual('color')} />
      {ALIGNMENTS.map(({ field, label, signs }) => (
        <ChoiceField<string>
          key={field}
          label={t(label)}
          value={style[field]}
          options={Object.entries<AlignKind>(signs).map(([value, kind]) => {
            // `value` is what the style stores, `kind` only finds the sign: a vertical 'center'
            // looks up centerV and gets the label for the middle.
            const sign = ALIGN_SIGNS[kind]
            return { value, icon: sign.icon, label: t(sign.label), iconOnly: true }
          })}
          onChange={(value) => set({ [field]: value })}
        />
      ))}
      <RangeField
        label={t('deckEditor.lineHeight')}
        range={[0.8, 2.5, 0.05]}
        shown={style.lineHeight.toFixed(2)}
        {...gradual('lineHeight')}
      />
      <SwitchField
        label={t('deckEditor.italic')}
        checked={style.italic}
        onChange={(italic) => set({ italic })}
      />
      <SwitchField
        label={t('deckEditor.shadow')}
        checked={style.shadow}
        onChange={(shadow) => set({ shadow })}
      />
      {boxed && (
        <>
          <SwitchField
            label={t('deckEditor.boxFill')}
            checked={!!fill}
            onChange={(on) => set({ fill: on ? DESIGN_COLORS.textFill : undefined })}
          />
          {fill && <HexColor label={t('deckEditor.boxFill')} {...fill.color} />}
          {fill && <PercentField label={t('deckEditor.boxFillOpacity')} {...fill.opacity} />}
          <RangeField
            label={t('deckEditor.padding')}
            range={[0, 200, 2]}
            shown={String(style.padding)}
            {...gradual('padding')}
          />
          <SwitchField
            label={t('deckEditor.shrink')}
            hint={t('deckEditor.shrinkHint')}
            checked={style.minScale < 1}
            onChange={(on) => set({ minScale: on ? DEFAULT_DESIGN_TEXT_STYLE.minScale : 1 })}
          />
        </>
      )}
    </>
  )
})
