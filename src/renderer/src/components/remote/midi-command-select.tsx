/*
 * Lets the operator choose what a MIDI trigger does. A select holds only strings, so encode folds
 * a command and its parameter into one value and decode unfolds the chosen value again. The simple
 * commands, the layers and the macros in the store supply the options, whose values must have the
 * form that encode gives.
 */
import { SIMPLE_COMMANDS } from '#core/remote/command.ts'
import type { MidiBinding } from '#core/remote/midi-binding.ts'
import { LAYER_NAMES } from '#core/show/snapshot.ts'
import { type MessageKey, useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { Select } from '../../ui/index.ts'
import { LAYER_LABEL } from '../outputs/layer-labels.ts'

type Command = Pick<MidiBinding, 'cmd' | 'payload'>

/**
 * The Record type demands a label for each simple command, so adding one to SIMPLE_COMMANDS
 * without a label here is a type error.
 */
const COMMAND_LABEL: Record<(typeof SIMPLE_COMMANDS)[number], MessageKey> = {
  next: 'control.cmd.next',
  prev: 'control.cmd.prev',
  first: 'control.cmd.first',
  last: 'control.cmd.last',
  take: 'control.cmd.take',
  'toggle-black': 'control.cmd.toggleBlack',
  'go-live': 'control.cmd.goLive',
  'off-air': 'control.cmd.offAir',
  clear: 'control.cmd.clear',
  standby: 'control.cmd.standby',
}

/** The field of the payload that follows the colon in an option's value. */
const PARAMETER: Partial<Record<string, string>> = { macro: 'id', 'clear-layer': 'layer' }

/**
 * { cmd: 'clear-layer', payload: { layer: 'slide' } } becomes "clear-layer:slide", while next
 * stays "next". A parameter that is not a string leaves nothing after the colon, as in "macro:".
 */
function encode({ cmd, payload }: Command): string {
  const field = PARAMETER[cmd]
  if (!field) return cmd
  return `${cmd}:${typeof payload[field] === 'string' ? payload[field] : ''}`
}

/**
 * The reverse of encode: "clear-layer:slide" gives the payload { layer: 'slide' }, and "next"
 * gives an empty one. The payload is built anew, so nothing of the previous command's payload is
 * carried over.
 */
function decode(value: string): Command {
  const [cmd = '', parameter] = value.split(':')
  const field = PARAMETER[cmd]
  return { cmd, payload: field ? { [field]: parameter } : {} }
}

export function MidiCommandSelect({
  command,
  onChange,
}: {
  command: Command
  onChange: (command: Command) => void
}) {
  const t = useT()
  const macros = useStore((state) => state.macros)
  const value = encode(command)
  // A binding can outlast its macro. The extra option at the end then carries the stored value, so
  // the select shows the macro as missing and the binding keeps its id.
  const macroIsGone = command.cmd === 'macro' && !macros.some(({ id }) => id === command.payload.id)
  return (
    <Select
      aria-label={t('control.midiCommand')}
      className="min-w-0 flex-1"
      value={value}
      // A stored command that is not on offer stays until another is chosen.
      placeholder={value}
      onValueChange={(chosen) => onChange(decode(chosen))}
    >
      {SIMPLE_COMMANDS.map((cmd) => (
        <option key={cmd} value={cmd}>
          {t(COMMAND_LABEL[cmd])}
        </option>
      ))}
      <optgroup label={t('control.cmd.clearLayer')}>
        {LAYER_NAMES.map((layer) => (
          <option key={layer} value={`clear-layer:${layer}`}>
            {t('control.cmd.clearLayerNamed', { layer: t(LAYER_LABEL[layer]) })}
          </option>
        ))}
      </optgroup>
      {macros.length > 0 && (
        <optgroup label={t('control.cmd.macro')}>
          {macros.map(({ id, name }) => (
            <option key={id} value={`macro:${id}`}>
              {name}
            </option>
          ))}
        </optgroup>
      )}
      {macroIsGone && <option value={value}>{t('macros.missing')}</option>}
    </Select>
  )
}
