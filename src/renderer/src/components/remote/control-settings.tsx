/*
 * Stacks the API key, OSC and MIDI settings in one column, without passing them props.
 */
import { ApiKeys } from './api-keys.tsx'
import { MidiSettings } from './midi-settings.tsx'
import { OscSettings } from './osc-settings.tsx'

export function ControlSettings() {
  return (
    <div className="flex flex-col gap-6">
      <ApiKeys />
      <OscSettings />
      <MidiSettings />
    </div>
  )
}
