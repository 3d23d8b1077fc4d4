import { useT } from '../../i18n.tsx'
import { setLibraryTab } from '../../store/panels.ts'
import { cn } from '../../ui/index.ts'
import { useAudio } from '../../utils/audio-player/index.ts'
import { useAudioFiles } from './audio-files.ts'
import { Equalizer } from './equalizer.tsx'
import { timeLeft } from './time-left.ts'
import { FadeOutButton, NextButton, PlayButton } from './transport-buttons.tsx'

export function AudioMini() {
  const t = useT()
  const files = useAudioFiles()
  const state = useAudio((all) => all)
  const { queue, index, playing, fading, position, duration } = state
  const hash = queue[index]
  if (!hash) return null

  return (
    <div
      role="group"
      aria-label={t('audio.nowPlaying')}
      // It is the first of the show bar to give way, down to its keys and the time, which may have hours.
      className={cn(
        '@container relative flex h-9 w-68 min-w-39 shrink-9999 items-center overflow-hidden rounded-field border pr-0.75',
        duration >= 3600 && 'min-w-44',
      )}
    >
      <button
        type="button"
        title={t('audio.openPlayer')}
        onClick={() => setLibraryTab('audio')}
        className="flex h-full min-w-0 flex-1 items-center gap-2 rounded-field pr-1.5 pl-2.5 text-caption text-ink-2 -outline-offset-2 hover:text-ink"
      >
        <Equalizer moving={playing && !fading} className={playing ? 'text-brand-ink' : 'text-ink-4'} />
        <span className="min-w-0 flex-1 truncate text-left @max-[13rem]:sr-only">
          {files.get(hash)?.originalName}
        </span>
        <span className="text-ink-3 tabular-nums">{timeLeft(state)}</span>
      </button>
      {/* First, so that its coming and going never moves Next under a pointer that was on Play. */}
      {playing && <FadeOutButton size="iconSm" />}
      <PlayButton size="iconSm" />
      <NextButton size="iconSm" />
      <span
        className="absolute bottom-0 left-0 h-px bg-ink-3"
        style={{ width: `${duration > 0 ? Math.min(1, position / duration) * 100 : 0}%` }}
      />
    </div>
  )
}
