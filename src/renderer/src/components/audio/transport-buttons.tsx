// The keys that the player card and the show bar's player share.
import { useT } from '../../i18n.tsx'
import { IconButton, type IconButtonProps } from '../../ui/index.ts'
import { audioPlayer, useAudio } from '../../utils/audio-player/index.ts'

/**
 * Callers choose only the looks: `look` is spread first, so the icon, label, state and click
 * handler set after it win.
 */
type Look = Pick<IconButtonProps, 'size' | 'variant' | 'iconSize' | 'className'>

export function PlayButton(look: Look) {
  const t = useT()
  // This names what a click will do, not the present state, and serves as both the icon and the
  // end of the label's key.
  const action = useAudio(({ playing }) => (playing ? 'pause' : 'play'))
  const empty = useAudio(({ queue }) => queue.length === 0)
  return (
    <IconButton
      {...look}
      icon={action}
      label={t(`audio.${action}`)}
      inactive={empty}
      onClick={audioPlayer.toggle}
    />
  )
}

export function NextButton(look: Look) {
  const t = useT()
  // With three entries queued, index 2 gives 3 >= 3, so the last one has no next.
  const atEnd = useAudio(({ index, queue }) => index + 1 >= queue.length)
  return (
    <IconButton
      {...look}
      icon="skipForward"
      label={t('audio.next')}
      inactive={atEnd}
      onClick={audioPlayer.next}
    />
  )
}

export function FadeOutButton(look: Look) {
  const t = useT()
  // The label speaks in seconds: a `fadeMs` of 2500 gives 2.5.
  const seconds = useAudio(({ fadeMs }) => fadeMs / 1000)
  const fading = useAudio((state) => state.fading)
  const playing = useAudio((state) => state.playing)
  return (
    <IconButton
      {...look}
      icon="fadeOut"
      label={t('audio.fadeOutHint', { seconds })}
      pressed={fading}
      inactive={fading || !playing}
      onClick={audioPlayer.fadeOut}
    />
  )
}
