/*
 * Lets the user choose the device that the player sounds through, and shows a notice when the
 * chosen one is unavailable. The list and the choice both live in the player; this component only
 * maps devices to select options and back. It renders nothing where choosing an output isn't
 * supported.
 */
import { useShallow } from 'zustand/react/shallow'
import { useT } from '../../i18n.tsx'
import { Callout, Icon, IconButton, Select } from '../../ui/index.ts'
import { type AudioDevice, audioPlayer, findOutputDevice, useAudio } from '../../utils/audio-player/index.ts'

/** An empty value would read as nothing chosen. */
const valueOf = (id: string) => id || '__system__'

export function OutputPicker() {
  const t = useT()
  // The selector builds a new tuple each time, so it is compared item by item; otherwise each call
  // would count as a change.
  const [devices, sinkId, sinkLabel, available, supported] = useAudio(
    useShallow((s) => [s.devices, s.sinkId, s.sinkLabel, s.sinkAvailable, s.sinkSupported] as const),
  )
  if (!supported) return null

  // The lookup gets the label as well as the id, so the select takes its value from the device
  // found and uses `sinkId` only without one.
  const found = findOutputDevice(devices, sinkId, sinkLabel)
  // A chosen device that is absent from the list is added at the end, so that the select still has
  // an option for its current value.
  const options = found ? devices : [...devices, { id: sinkId, label: sinkLabel }]
  const name = sinkLabel || t('audio.unnamedOutput', { n: 1 })

  function optionText({ id, label }: AudioDevice, n: number): string {
    if (id === sinkId && !available) return t('audio.outputMissingOption', { name })
    // An empty id stands for the system's output. An unlabelled device is numbered by its
    // zero-based place in the options: the one at position 2 gets the number 2.
    return id ? label || t('audio.unnamedOutput', { n }) : t('audio.systemOutput')
  }
  function choose(value: string) {
    // Compares through `valueOf`, because the select reports the substitute for an empty id. The
    // player takes the whole device, not just the id.
    const device = options.find(({ id }) => valueOf(id) === value)
    if (device) audioPlayer.setOutputDevice(device)
  }

  return (
    <div className="-mx-3 flex flex-col gap-1.5 border-t px-3 pt-2">
      <h3 className="eyebrow [@media(max-height:700px)]:sr-only">{t('audio.output')}</h3>
      <div className="-mr-1.5 flex items-center gap-1">
        <Select
          size="sm"
          searchable={false}
          className="min-w-0 flex-1"
          icon={<Icon name="speaker" size={14} />}
          aria-label={t('audio.output')}
          value={valueOf(found?.id ?? sinkId)}
          onValueChange={choose}
        >
          {options.map((device, position) => (
            <option key={device.id} value={valueOf(device.id)}>
              {optionText(device, position)}
            </option>
          ))}
        </Select>
        <IconButton
          icon="refresh"
          size="iconSm"
          label={t('audio.refreshOutputs')}
          onClick={() => void audioPlayer.refreshDevices()}
        />
      </div>
      {!available && (
        <Callout role="status" className="py-1.5 text-caption">
          {t('audio.outputMissing', { name })}
        </Callout>
      )}
    </div>
  )
}
