/*
 * Draws the inputs that edit one macro action, chosen by the action's type. Control comes in
 * through the exported component, which switches on the type and hands the current value to a
 * select, an on/off switch, a text input or the transition fields. Nothing is stored here: each
 * edit spreads the old action, replaces one property and passes the new object to onChange, so the
 * owner must feed the result back in. The options for timer presets, props and audio come from the
 * caller in refs, while layers and timer operations come from core constants.
 */
import { MESSAGE_MAX_CHARS } from '#core/limits.ts'
import { MACRO_TIMER_OPS, type MacroAction } from '#core/show/macro.ts'
import { LAYER_NAMES } from '#core/show/snapshot.ts'
import { DEFAULT_TRANSITION } from '#core/show/transition.ts'
import { useT } from '../../i18n.tsx'
import { Input, NativeSelect, Segmented } from '../../ui/index.ts'
import { LAYER_LABEL } from '../outputs/layer-labels.ts'
import { TransitionFields } from '../shell/transition-fields.tsx'
import type { ActionRefs } from './action-kinds.ts'

interface ChoiceProps<Value> {
  label: string
  value: Value
  onChange: (value: Value) => void
}

/** A reference to something deleted shows as missing, and stays until another is picked. */
function ChoiceSelect<Value extends string>(
  props: ChoiceProps<Value> & { choices: readonly { value: Value; label: string }[] },
) {
  const { label, value, choices, onChange } = props
  const t = useT()
  // With choices a and b and a value of c, this is true: the select then gets an empty value,
  // which matches the extra option for a missing entry. Without that option the browser would have
  // nothing to select for the stored value.
  const missing = !choices.some((choice) => choice.value === value)
  // The select hands back a plain string, so the choice is looked up again to regain the narrower
  // Value type. A string that matches no choice is dropped, and the action keeps its old value.
  function pick(picked: string) {
    const choice = choices.find((other) => other.value === picked)
    if (choice) onChange(choice.value)
  }
  return (
    <NativeSelect
      size="sm"
      className="flex-1"
      aria-label={label}
      value={missing ? '' : value}
      onValueChange={pick}
    >
      {missing && <option value="">{t('macros.missing')}</option>}
      {choices.map((choice) => (
        <option key={choice.value} value={choice.value}>
          {choice.label}
        </option>
      ))}
    </NativeSelect>
  )
}

function OnOff({ label, value, onChange }: ChoiceProps<boolean>) {
  const t = useT()
  return (
    <Segmented
      size="sm"
      ariaLabel={label}
      value={value ? 'on' : 'off'}
      onChange={(state) => onChange(state === 'on')}
      options={(['on', 'off'] as const).map((state) => ({ value: state, label: t(`macros.${state}`) }))}
    />
  )
}

interface ActionFieldsProps {
  action: MacroAction
  refs: ActionRefs
  onChange: (action: MacroAction) => void
}

export function ActionFields({ action, refs, onChange }: ActionFieldsProps) {
  const t = useT()
  const label = t(`macros.action.${action.type}`)

  // Switching on the type narrows the action, so each branch can read its own properties and
  // spread them back without a cast.
  switch (action.type) {
    case 'black':
      return <OnOff label={label} value={action.on} onChange={(on) => onChange({ ...action, on })} />
    case 'clearLayer':
      return (
        <ChoiceSelect
          label={label}
          value={action.layer}
          choices={LAYER_NAMES.map((value) => ({ value, label: t(LAYER_LABEL[value]) }))}
          onChange={(layer) => onChange({ ...action, layer })}
        />
      )
    // The transition fields may report no transition, while the action needs one, so the default
    // fills the gap.
    case 'setTransition':
      return (
        <div className="w-full max-w-96">
          <TransitionFields
            ariaLabel={label}
            value={action.transition}
            onChange={(transition) => onChange({ ...action, transition: transition ?? DEFAULT_TRANSITION })}
          />
        </div>
      )
    // Null and an empty input stand for each other: null is shown as an empty string, and clearing
    // the input stores null again, not an empty string.
    case 'setMessage':
    case 'setStageMessage':
      return (
        <Input
          inputSize="sm"
          aria-label={label}
          autoComplete="off"
          maxLength={MESSAGE_MAX_CHARS}
          placeholder={t('macros.messageClears')}
          value={action.text ?? ''}
          onChange={({ target }) => onChange({ ...action, text: target.value || null })}
        />
      )
    case 'timer':
      return (
        <>
          <ChoiceSelect
            label={t('macros.timerPreset')}
            value={action.presetId}
            choices={refs.timer}
            onChange={(presetId) => onChange({ ...action, presetId })}
          />
          <ChoiceSelect
            label={t('macros.timerOp')}
            value={action.op}
            choices={MACRO_TIMER_OPS.map((value) => ({ value, label: t(`macros.timerOps.${value}`) }))}
            onChange={(op) => onChange({ ...action, op })}
          />
        </>
      )
    // Two controls edit one action, and each keeps the other's property through the spread:
    // picking another prop leaves the on state alone.
    case 'prop':
      return (
        <>
          <ChoiceSelect
            label={label}
            value={action.id}
            choices={refs.prop}
            onChange={(id) => onChange({ ...action, id })}
          />
          <OnOff label={label} value={action.on} onChange={(on) => onChange({ ...action, on })} />
        </>
      )
    case 'audioPlay':
      return (
        <ChoiceSelect
          label={label}
          value={action.hash}
          choices={refs.audioPlay}
          onChange={(hash) => onChange({ ...action, hash })}
        />
      )
    // The types that end here, such as goLive, next or audioStop, carry nothing to edit, so the
    // row shows just its icon and name.
    default:
      return null
  }
}
