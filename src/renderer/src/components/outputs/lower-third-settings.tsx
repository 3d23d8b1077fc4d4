/*
 * Edits the look of a lower third: key colour, position, opacity of the band, number of lines and
 * title. Each control sends a patch with just its own field, and the shown values come back
 * through the look once the save is done. The opacity slider is the exception: it shows its new
 * value at once and holds it while the save runs.
 */
import { startTransition, useId, useOptimistic } from 'react'
import {
  LOWER_THIRD_KEY_COLORS,
  LOWER_THIRD_KEYS,
  type LowerThirdKey,
  type LowerThirdLook,
} from '#core/outputs/look.ts'
import { type MessageKey, useT } from '../../i18n.tsx'
import { ChoiceField, cn, Field, Icon, Slider, Tooltip, SwitchRow } from '../../ui/index.ts'
import { SettingsSection } from './settings-section.tsx'

const KEY_LABEL: Record<LowerThirdKey, MessageKey> = {
  green: 'outputs.ltKeyGreen',
  blue: 'outputs.ltKeyBlue',
  magenta: 'outputs.ltKeyMagenta',
  black: 'outputs.ltKeyBlack',
  none: 'outputs.ltKeyNone',
}

/**
 * Strings, because the segmented control works with string values; the number is turned into text
 * for it and back with Number on a change.
 */
const LINE_OPTIONS = ['1', '2', '3', '4'].map((value) => ({ value, label: value }))

interface LowerThirdSettingsProps {
  look: LowerThirdLook
  /** The output can carry transparency. */
  alpha: boolean
  /** Only what changed: a whole look would undo a change that is still being saved. */
  onChange: (patch: Partial<LowerThirdLook>) => Promise<void>
}

export function LowerThirdSettings(props: LowerThirdSettingsProps) {
  const t = useT()
  const { look, onChange } = props
  // The slider steps from the value that it shows, so it cannot wait for the save: it would jump back and lose steps.
  const [percent, showPercent] = useOptimistic(Math.round(look.bandOpacity * 100))
  // The slider works in whole percent and the look in a fraction: 55 is saved as 0.55. Reading it
  // back gives 55.00000000000001 in floating point, which is why the value above is rounded.
  const slide = (value: number) =>
    startTransition(() => {
      // An optimistic value has to be set inside the transition. It lasts until the promise
      // returned below settles, and then the slider shows the look again. Without that return the
      // transition would not wait for the save, and the slider could jump back to the old value.
      showPercent(value)
      return onChange({ bandOpacity: value / 100 })
    })
  return (
    <SettingsSection icon="lowerThird" title={t('outputs.lowerThird')} hint={t('outputs.lowerThirdHint')}>
      <div className="grid gap-x-6 gap-y-3 sm:grid-cols-2">
        <Field label={t('outputs.ltKey')}>
          <KeyColours {...props} />
        </Field>
        <ChoiceField
          label={t('outputs.ltPosition')}
          value={look.position}
          options={[
            { value: 'bottom', label: t('outputs.ltBottom') },
            { value: 'top', label: t('outputs.ltTop') },
          ]}
          onChange={(position) => void onChange({ position })}
        />
        <Field label={t('outputs.ltBand', { value: percent })} className="tabular-nums">
          <Slider
            min={0}
            max={100}
            step={5}
            value={percent}
            aria-valuetext={`${percent}%`}
            onValueChange={slide}
            className="h-8"
          />
        </Field>
        <ChoiceField
          label={t('outputs.ltLines')}
          value={String(look.maxLines)}
          options={LINE_OPTIONS}
          onChange={(lines) => void onChange({ maxLines: Number(lines) })}
        />
        <SwitchRow
          label={t('outputs.ltTitle')}
          checked={look.showTitle}
          onChange={(showTitle) => onChange({ showTitle })}
        />
      </div>
    </SettingsSection>
  )
}

function KeyColours({ look, alpha, onChange }: LowerThirdSettingsProps) {
  const t = useT()
  // A name of its own for each group: radio inputs that share a name exclude each other, so two
  // cards with the same name would undo each other's choice.
  const group = useId()
  // Transparency is offered only where the output can carry it, or where it is already chosen.
  // With alpha false and the key 'none' it stays in the list, so the group still has a checked
  // radio; after a change to 'green' it is gone.
  const offered = LOWER_THIRD_KEYS.filter((key) => key !== 'none' || alpha || look.key === 'none')
  return (
    <div role="radiogroup" aria-label={t('outputs.ltKey')} className="flex h-8 items-center gap-3 pl-1">
      {offered.map((key) => (
        <Tooltip key={key} label={t(KEY_LABEL[key])}>
          <span className="relative grid place-items-center">
            <input
              type="radio"
              name={group}
              aria-label={t(KEY_LABEL[key])}
              checked={key === look.key}
              onChange={() => void onChange({ key })}
              style={{ background: LOWER_THIRD_KEY_COLORS[key] }}
              className={cn(
                'size-6 appearance-none rounded-inner border outline-offset-5 ring-focus ring-offset-surface checked:ring-2 checked:ring-offset-2',
                key === 'none' ? 'border-dashed border-ink-4' : 'border-line-strong',
              )}
            />
            {key === 'none' && (
              <Icon name="layers" size={14} className="pointer-events-none absolute text-ink-3" />
            )}
          </span>
        </Tooltip>
      ))}
    </div>
  )
}
