/*
 * Edits the list of MIDI bindings, each of which ties a trigger to a command. Rows change the list
 * through replaceRow, which saves a new array with setMidiBindings. The trigger itself is not set
 * here: a button puts an id into the learning field of useMidi, and the MIDI listener fills in the
 * next trigger that arrives. One id is learnt at a time, so starting on one row ends the wait on
 * another.
 */
import { MIDI_LIMITS } from '#core/limits.ts'
import { type MidiBinding, midiTriggerLabel } from '#core/remote/midi-binding.ts'
import { useT } from '../../i18n.tsx'
import { setMidiBindings } from '../../store/settings.ts'
import { getState, useStore } from '../../store/state.ts'
import { Button, Callout, FieldGroup, Icon, IconButton } from '../../ui/index.ts'
import { newItemId } from '../../utils/ids.ts'
import { isRepeatedClick } from '../../utils/input/double-click.ts'
import { MidiCommandSelect } from './midi-command-select.tsx'
import { learn, useMidi } from './midi.ts'

/**
 * Finds the row by object identity, since stored ids may repeat. From [A, B, C], replaceRow(B)
 * saves [A, C], and replaceRow(B, D) saves [A, D, C]. A row object that is no longer in the store
 * changes nothing.
 */
function replaceRow(row: MidiBinding, ...replacement: MidiBinding[]): void {
  void setMidiBindings(
    getState().midiBindings.flatMap((binding) => (binding === row ? replacement : binding)),
  )
}

function Access() {
  const t = useT()
  const { access, inputs } = useMidi()
  // Until access has been asked for there is nothing to report. Past the three checks only ready
  // is left, where the input names are shown.
  if (access === 'idle') return null
  if (access === 'unsupported') return <Callout>{t('control.midiUnsupported')}</Callout>
  if (access === 'denied') return <Callout tone="danger">{t('control.midiDenied')}</Callout>
  return (
    <p className="text-caption text-ink-2">
      {inputs.length > 0 ? t('control.midiInputs', { names: inputs.join(', ') }) : t('control.midiNoInputs')}
    </p>
  )
}

function BindingRow({ binding }: { binding: MidiBinding }) {
  const t = useT()
  // The selector returns a boolean, so a row renders again for a learn only when its own answer
  // changes.
  const waiting = useMidi(({ learning }) => learning === binding.id)
  const { kind, ...numbers } = midiTriggerLabel(binding)

  // Ends the wait first. An id still being learnt with its row gone would count as a new row, and
  // the next trigger would bring a binding back.
  function remove(): void {
    if (waiting) learn(null)
    replaceRow(binding)
  }

  return (
    <li className="flex items-center gap-2">
      <Button
        variant={waiting ? 'cue' : 'outline'}
        className="w-52 justify-start tabular-nums"
        onClick={() => learn(waiting ? null : binding.id)}
      >
        <Icon name="keyboard" />
        <span className="truncate">
          {waiting
            ? t('control.midiWaiting')
            : t(kind === 'note' ? 'control.midiNote' : 'control.midiCc', numbers)}
        </span>
      </Button>
      <Icon name="arrowRight" size={14} className="text-ink-4" />
      <MidiCommandSelect
        command={binding}
        onChange={(command) => replaceRow(binding, { ...binding, ...command })}
      />
      <IconButton
        icon="x"
        label={t('common.remove')}
        onClick={(event) => isRepeatedClick(event) || remove()}
      />
    </li>
  )
}

export function MidiSettings() {
  const t = useT()
  const bindings = useStore((state) => state.midiBindings)
  const learning = useMidi((state) => state.learning)
  // An id that no row has belongs to the add button. Once the trigger is stored under that id, a
  // row matches and the button stops waiting.
  const waiting = learning !== null && !bindings.some(({ id }) => id === learning)
  return (
    <FieldGroup title={t('control.midiTitle')} description={t('control.midiHint')}>
      <Access />
      {bindings.length > 0 && (
        <ul className="flex flex-col gap-2">
          {bindings.map((binding, index) => (
            // Stored ids may repeat.
            <BindingRow key={index} binding={binding} />
          ))}
        </ul>
      )}
      {bindings.length < MIDI_LIMITS.bindings && (
        <Button
          variant={waiting ? 'cue' : 'outline'}
          className="self-start"
          onClick={() => learn(waiting ? null : newItemId())}
        >
          <Icon name={waiting ? 'keyboard' : 'plus'} />
          {t(waiting ? 'control.midiWaitingNew' : 'control.midiLearn')}
        </Button>
      )}
    </FieldGroup>
  )
}
