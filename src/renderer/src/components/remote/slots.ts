import type { Slots } from '../shell/slots.ts'
import { ControlSettings } from './control-settings.tsx'
import { followMidi } from './midi.ts'
import { answerRemoteCommands } from './present.ts'
import { RemoteControlButton } from './remote-button.tsx'
import { RemoteSection } from './remote-section.tsx'
import { followDevices, refreshStatus } from './server.ts'

export const slots: Slots = {
  railTools: { remote: RemoteControlButton },
  settingsSections: { remote: RemoteSection, control: ControlSettings },
  connect() {
    answerRemoteCommands()
    followDevices()
    followMidi()
    // So that the LAN option is right from the first frame of whatever shows it.
    refreshStatus()
  },
}
