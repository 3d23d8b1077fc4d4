import { audioPlayer } from '../../utils/audio-player/index.ts'
import type { Slots } from '../shell/slots.ts'
import { AudioMini } from './audio-mini.tsx'
import { AudioPanel } from './audio-panel.tsx'

export const slots: Slots = {
  librarySections: { audio: AudioPanel },
  showBarPlayer: AudioMini,
  connect() {
    void audioPlayer.restoreOutput()
    window.api.onMacroAudio((action) =>
      action.type === 'audioPlay' ? audioPlayer.playNow(action.hash) : audioPlayer.fadeOut(),
    )
  },
}
