/*
 * Draws the text section of the theme editor: the look of the main text, its position, and a
 * foldable part with finer sliders. Each control reads its field from the draft theme and sends a
 * patch through `edit`.
 */
import { useT } from '../../../i18n.tsx'
import { cn, FieldGroup, Icon, SwitchField } from '../../../ui/index.ts'
import { FontSelect, WeightSelect } from '../font-select.tsx'
import { type Draft, ThemeChoice, ThemeColor, ThemeSlider } from './fields.tsx'

/**
 * The sliders appear in this order. Each name needs a row in the slider table, and `as const` lets
 * the compiler check that.
 */
const ADVANCED = ['lineHeight', 'letterSpacing', 'paddingH', 'paddingV', 'minFontScale'] as const

/**
 * The caller owns the open state. Folding the part away removes its sliders but changes nothing in
 * the theme.
 */
interface TextPanelProps extends Draft {
  advancedOpen: boolean
  onAdvancedToggle: () => void
}

/**
 * The rest pattern splits off the panel's own props, so that `{...draft}` passes just `theme` and
 * `edit` to the fields.
 */
export function TextPanel({ advancedOpen, onAdvancedToggle, ...draft }: TextPanelProps) {
  const t = useT()
  const { theme, edit } = draft
  return (
    <>
      <FieldGroup title={t('themeEditor.appearance')}>
        <FontSelect
          value={theme.fontFamily}
          inUse={[theme.fontFamily]}
          onChange={(fontFamily) => edit({ fontFamily })}
        />
        <ThemeColor field="fontColor" {...draft} />
        <div className="grid grid-cols-[3fr_2fr] gap-4">
          <ThemeSlider field="fontSize" {...draft} />
          <WeightSelect
            label={t('themeEditor.weight')}
            value={theme.fontWeight}
            onChange={(fontWeight) => edit({ fontWeight })}
          />
        </div>
        <ThemeChoice field="textTransform" {...draft} />
        <SwitchField
          label={t('themeEditor.shadow')}
          checked={theme.textShadow}
          onChange={(textShadow) => edit({ textShadow })}
        />
      </FieldGroup>
      <FieldGroup title={t('themeEditor.position')}>
        <ThemeChoice field="textAlign" {...draft} />
        <ThemeChoice field="verticalAlign" {...draft} />
      </FieldGroup>
      <section className="flex flex-col gap-3">
        <button
          type="button"
          aria-expanded={advancedOpen}
          onClick={onAdvancedToggle}
          className="flex h-7 items-center gap-1.5 self-start rounded-inner eyebrow hover:text-ink"
        >
          <Icon
            name="chevronRight"
            size={14}
            className={cn('transition-transform', advancedOpen && 'rotate-90')}
          />
          {t('themeEditor.advanced')}
        </button>
        {advancedOpen && ADVANCED.map((field) => <ThemeSlider key={field} field={field} {...draft} />)}
      </section>
    </>
  )
}
