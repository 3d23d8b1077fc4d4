/*
 * Draws two groups of the theme editor: the look of the secondary text, and the placement and look
 * of the scripture reference. Both read the draft theme and write through the same `edit`. Most
 * fields here are optional, so an unset one shows what stands in for it, and a reset button per
 * group clears its fields again.
 */
import { useT } from '../../../i18n.tsx'
import { useStore } from '../../../store/state.ts'
import { Callout, FieldGroup, SwitchField } from '../../../ui/index.ts'
import { FontSelect, WeightSelect } from '../font-select.tsx'
import { type Draft, ResetButton, ThemeChoice, ThemeColor, ThemeSlider } from './fields.tsx'
import { ReferencePlacementPicker } from './reference-placement-picker.tsx'

/**
 * Decides both when the first reset button shows and what it clears, so an optional field added to
 * that group belongs here too.
 */
const SECONDARY_FIELDS = [
  'secondaryFontFamily',
  'secondaryFontColor',
  'secondaryFontSize',
  'secondaryFontWeight',
] as const

export function LanguagesPanel(draft: Draft) {
  const t = useT()
  // A setting of the program, not of the theme. While it is off a notice appears, but the controls
  // below still edit the theme.
  const referencesOn = useStore((state) => state.scriptureReference)
  const { theme, edit } = draft
  // The same default as in the size slider for references. With `none` the other controls are
  // hidden, yet their values stay in the theme.
  const placement = theme.referencePlacement ?? 'bottom'
  return (
    <>
      <FieldGroup title={t('themeEditor.secondary')} description={t('themeEditor.secondaryHint')}>
        <FontSelect
          value={theme.secondaryFontFamily}
          inUse={[theme.fontFamily, theme.secondaryFontFamily]}
          absent={t('themeEditor.sameAsPrimary')}
          onChange={(secondaryFontFamily) => edit({ secondaryFontFamily })}
        />
        <ThemeColor field="secondaryFontColor" {...draft} />
        <div className="grid grid-cols-[3fr_2fr] gap-4">
          <ThemeSlider field="secondaryFontSize" {...draft} />
          <WeightSelect
            label={t('themeEditor.weight')}
            value={theme.secondaryFontWeight}
            absent={t('themeEditor.auto')}
            onChange={(secondaryFontWeight) => edit({ secondaryFontWeight })}
          />
        </div>
        <ResetButton fields={SECONDARY_FIELDS} {...draft} />
      </FieldGroup>
      <FieldGroup title={t('themeEditor.reference')} description={t('themeEditor.referenceHint')}>
        {!referencesOn && <Callout tone="info">{t('themeEditor.referenceOff')}</Callout>}
        <ReferencePlacementPicker
          value={placement}
          onChange={(referencePlacement) => edit({ referencePlacement })}
        />
        {placement !== 'none' && (
          <>
            <ThemeSlider field="referenceFontSize" {...draft} />
            <ThemeColor field="referenceColor" {...draft} />
            <ThemeChoice field="referenceFormat" {...draft} />
            <SwitchField
              label={t('themeEditor.referenceItalic')}
              checked={!!theme.referenceItalic}
              onChange={(referenceItalic) => edit({ referenceItalic })}
            />
            <ResetButton fields={['referenceFontSize', 'referenceColor']} {...draft} />
          </>
        )}
      </FieldGroup>
    </>
  )
}
