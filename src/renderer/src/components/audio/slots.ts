import { storeT } from '../../store/state.ts'
import { notify } from '../../store/toasts.ts'
import { audioPlayer } from '../../utils/audio-player/index.ts'
import type { Slots } from '../shell/slots.ts'
import { AudioMini } from './audio-mini.tsx'
import { AudioPanel } from './audio-panel.tsx'

/** A macro can start a track while the Audio section has never been opened, so the store may not know its name. */
async function reportUnplayable(hash: string): Promise<void> {
  const file = await window.api.getMedia(hash).catch(() => null)
  const t = storeT()
  notify(t('audio.cannotPlay', { name: file?.originalName ?? t('libraryDrawer.tabs.audio') }), 'error')
}

export const slots: Slots = {
  librarySections: { audio: AudioPanel },
  showBarPlayer: AudioMini,
  connect() {
    void audioPlayer.restoreOutput()
    audioPlayer.onRefused((hash) => void reportUnplayable(hash))
    window.api.onMacroAudio((action) =>
      action.type === 'audioPlay' ? audioPlayer.playNow(action.hash) : audioPlayer.fadeOut(),
    )
  },
}
