/*
 * Edits a stage output's look: six switches, the timer and the layout. The timer field folds
 * `showTimer` and `timerId` into one choice, and `timerPatch` unfolds it again. Changes go up as
 * patches of the touched fields, and the displayed values come back through `look`.
 */
import type { StageLook } from '#core/outputs/look.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { ChoiceField, Field, Icon, Select, SwitchRow } from '../../ui/index.ts'
import { SettingsSection } from './settings-section.tsx'

/**
 * `as const` keeps the field names as literal types, so `look[field]` is known to be a switch; the
 * order here is the order on screen.
 */
const STAGE_TOGGLE_KEY = [
  ['showCurrent', 'outputs.stageShowCurrent'],
  ['showNext', 'outputs.stageShowNext'],
  ['showClock', 'outputs.stageShowClock'],
  ['showNotes', 'outputs.stageShowNotes'],
  ['showMessage', 'outputs.stageShowMessage'],
  ['showChords', 'outputs.stageShowChords'],
] as const

// No timer's id starts with a colon.
const TIMER_AUTO = ':auto'
/**
 * Shares one list with real timer ids, so it must never equal one.
 */
const TIMER_NONE = ':none'

/** "No timer" keeps the chosen id. */
const timerPatch = (choice: string): Partial<StageLook> =>
  choice === TIMER_NONE
    ? { showTimer: false }
    : { showTimer: true, timerId: choice === TIMER_AUTO ? null : choice }

interface StageSettingsProps {
  look: StageLook
  /** Only what changed: a whole look would undo a change that is still being saved. */
  onChange: (patch: Partial<StageLook>) => void
}

export function StageSettings({ look, onChange }: StageSettingsProps) {
  const t = useT()
  const timers = useStore((state) => state.timers)
  // A hidden timer reads as "No timer" whatever id is stored: `showTimer: false` with `timerId:
  // 'gone'` gives ":none". With `showTimer` on, a null id means automatic and any other id stands
  // for itself.
  const choice = look.showTimer ? (look.timerId ?? TIMER_AUTO) : TIMER_NONE
  // Timers last only while the program runs; the stored choice outlives them.
  const timerIsGone = choice === look.timerId && !timers.some(({ id }) => id === choice)

  // A chosen timer that is gone gets its own disabled entry, so the field can name the stored
  // choice without offering it again.
  return (
    <SettingsSection icon="stage" title={t('outputs.stage')} hint={t('outputs.stageHint')}>
      <div className="grid gap-x-3 gap-y-1 sm:grid-cols-[auto_auto_auto]">
        {STAGE_TOGGLE_KEY.map(([field, label]) => (
          <SwitchRow
            key={field}
            label={t(label)}
            checked={look[field]}
            onChange={(shown) => onChange({ [field]: shown })}
          />
        ))}
      </div>
      <div className="grid gap-x-6 gap-y-3 sm:grid-cols-2">
        <Field label={t('outputs.stageTimer')}>
          <Select
            size="sm"
            icon={<Icon name="timer" size={14} />}
            value={choice}
            onValueChange={(value) => onChange(timerPatch(value))}
          >
            <option value={TIMER_AUTO}>{t('outputs.stageTimerAuto')}</option>
            <option value={TIMER_NONE}>{t('outputs.stageTimerNone')}</option>
            {timers.map(({ id, name }, index) => (
              <option key={id} value={id}>
                {name || t('timers.defaultName', { n: index + 1 })}
              </option>
            ))}
            {timerIsGone && (
              <option value={choice} disabled>
                {t('outputs.stageTimerMissing')}
              </option>
            )}
          </Select>
        </Field>
        <ChoiceField
          label={t('outputs.stageLayout')}
          value={look.layout}
          options={[
            { value: 'split', label: t('outputs.stageLayoutSplit') },
            { value: 'stacked', label: t('outputs.stageLayoutStacked') },
          ]}
          onChange={(layout) => onChange({ layout })}
        />
      </div>
    </SettingsSection>
  )
}
