/*
 * Builds the player at the top of the Audio section: the current track and its status, the
 * position slider, the transport buttons, the volume and the output choice. The parts read from
 * the shared player state on their own and command the player directly, with no state passed
 * between them except the loaded file. Splitting them up this way keeps the frequent position
 * updates inside the one part that shows them. The record of the loaded file comes from the
 * library, by the hash at the queue's current index.
 */
import { useState } from 'react'
import { useShallow } from 'zustand/react/shallow'
import type { MediaRecord } from '#core/library/media.ts'
import { type MessageKey, useT } from '../../i18n.tsx'
import { cn, Icon, IconButton, type IconName, Slider, Tooltip } from '../../ui/index.ts'
import { audioPlayer, indexAfterEnd, type RepeatMode, useAudio } from '../../utils/audio-player/index.ts'
import { formatSeconds } from '../../utils/library/media.ts'
import { useAudioFiles } from './audio-files.ts'
import { Equalizer } from './equalizer.tsx'
import { OutputPicker } from './output-picker.tsx'
import { PlayerOptions } from './player-options.tsx'
import { timeLeft } from './time-left.ts'
import { FadeOutButton, NextButton, PlayButton } from './transport-buttons.tsx'

/**
 * Off and all share an icon, so the button's label and its pressed state are what tell them apart.
 */
const REPEAT = {
  off: { icon: 'loop', label: 'audio.repeatOff' },
  all: { icon: 'loop', label: 'audio.repeatAll' },
  one: { icon: 'repeatOne', label: 'audio.repeatOne' },
} satisfies Record<RepeatMode, { icon: IconName; label: MessageKey }>

/**
 * Shows the loaded track, its place in the queue and what follows it, or the number of queued
 * tracks when none is loaded.
 */
function NowPlaying({ loaded }: { loaded: MediaRecord | undefined }) {
  const t = useT()
  const files = useAudioFiles()
  // Leaves out the position, so playback progress alone doesn't render this part again. The
  // shallow comparison is needed because the tuple is new on each call.
  const [queue, index, repeat, playing, fading] = useAudio(
    useShallow((s) => [s.queue, s.index, s.repeat, s.playing, s.fading] as const),
  )
  // There may be no track after this one, depending on the repeat mode and the end of the queue.
  // The fallbacks then lead to a lookup that finds no file, and the "up next" text is left out.
  const next = files.get(queue[indexAfterEnd(index, queue.length, repeat) ?? -1] ?? '')
  const atRest = loaded ? 'audio.paused' : 'audio.ready'
  // Fading outranks this status in the markup below, since a track that fades out can still count
  // as playing.
  const status = playing ? 'audio.nowPlaying' : atRest

  return (
    <div className="flex items-center gap-2.5">
      <span
        className={cn(
          'grid size-11 shrink-0 place-items-center rounded-cta',
          playing ? 'bg-brand-tint text-brand-ink' : 'bg-surface-3 text-ink-3',
        )}
      >
        {loaded ? <Equalizer moving={playing && !fading} className="h-4" /> : <Icon name="audio" size={19} />}
      </span>
      <div className="min-w-0 flex-1">
        <p aria-live="polite" className={cn('truncate eyebrow', playing && 'text-brand-ink!')}>
          {t(fading ? 'audio.fading' : status)}
        </p>
        <p title={loaded?.originalName} className="truncate font-semibold text-ink">
          {loaded?.originalName ?? t('audio.nothing')}
        </p>
        <p className="truncate text-2xs text-ink-3">
          {loaded
            ? t('audio.trackOf', { n: index + 1, total: queue.length })
            : t('audio.tracksQueued', { count: queue.length })}
          {loaded && next && ` · ${t('audio.upNext', { name: next.originalName })}`}
        </p>
      </div>
      <div className="-mr-1.5 flex self-start">
        <PlayerOptions />
      </div>
    </div>
  )
}

/**
 * Subscribes to the whole player state and so renders on each progress update, which is why it
 * stands apart from the rest of the card.
 */
function Position({ loaded }: { loaded: boolean }) {
  const t = useT()
  const state = useAudio((all) => all)
  const [showsLeft, setShowsLeft] = useState(false)
  // The duration is 0 while it is unknown, so the slider is disabled and its maximum held at 1 or
  // more. With a known duration the value is capped: position 200.4 of 200 shows as 200. Without
  // one, the position itself is used.
  const { position, duration } = state
  return (
    <div>
      <Slider
        className="block"
        max={Math.max(1, duration)}
        step={0.5}
        value={Math.min(position, duration || position)}
        disabled={!loaded || duration === 0}
        aria-label={t('audio.position')}
        aria-valuetext={`${formatSeconds(position)} / ${formatSeconds(duration)}`}
        onValueChange={audioPlayer.seek}
      />
      <div className="-mt-0.5 flex items-center justify-between text-2xs text-ink-3 tabular-nums">
        {formatSeconds(position)}
        <Tooltip label={t(showsLeft ? 'audio.showDuration' : 'audio.showRemaining')}>
          <button
            type="button"
            aria-pressed={showsLeft}
            onClick={() => setShowsLeft(!showsLeft)}
            className="-mr-1 rounded-inner px-1 py-0.5 hover:bg-surface-3 hover:text-ink"
          >
            {showsLeft ? timeLeft(state) : formatSeconds(duration)}
          </button>
        </Tooltip>
      </div>
    </div>
  )
}

/**
 * Muting leaves the volume as it is, so the slider stays at its level, only dimmed, while the
 * figure turns into a dash.
 */
function Volume() {
  const t = useT()
  const muted = useAudio((state) => state.muted)
  // The player holds a fraction and the slider works in whole percent: 0.456 shows as 46, and
  // moving to 46 sends back 0.46. A volume that rounds to 0 gets the "off" icon even when it isn't
  // muted.
  const percent = useAudio(({ volume }) => Math.round(volume * 100))
  return (
    <div className="-ml-1.5 flex items-center gap-2">
      <IconButton
        size="iconSm"
        icon={muted || percent === 0 ? 'volumeOff' : 'volume'}
        label={t(muted ? 'audio.unmute' : 'audio.mute')}
        pressed={muted}
        onClick={audioPlayer.toggleMute}
      />
      <Slider
        value={percent}
        className={cn(muted && 'opacity-40')}
        aria-label={t('audio.volume')}
        aria-valuetext={`${percent}%`}
        onValueChange={(value) => audioPlayer.setVolume(value / 100)}
      />
      <span className="w-8 shrink-0 text-right text-2xs text-ink-3 tabular-nums">
        {muted ? '—' : `${percent}%`}
      </span>
    </div>
  )
}

export function PlayerCard() {
  const t = useT()
  // Undefined both when no track is current and when the library doesn't hold the current hash. In
  // either case the position slider and the Previous button are inactive.
  const loaded = useAudioFiles().get(useAudio(({ queue, index }) => queue[index] ?? ''))
  const repeat = useAudio((state) => state.repeat)
  // While this is set, a notice under the volume says so and offers a button to take it back, so
  // it can be undone without opening the options.
  const stopAfter = useAudio((state) => state.stopAfter)
  const { icon, label } = REPEAT[repeat]

  return (
    <section aria-label={t('audio.player')} className="flex shrink-0 flex-col gap-1 px-3 pt-3">
      <NowPlaying loaded={loaded} />
      <Position loaded={!!loaded} />
      <div
        role="group"
        aria-label={t('audio.transport')}
        className="-mt-3 flex items-center gap-1 self-center"
      >
        <IconButton
          icon={icon}
          label={t(label)}
          pressed={repeat !== 'off'}
          onClick={audioPlayer.cycleRepeat}
        />
        <IconButton icon="skipBack" label={t('audio.prev')} inactive={!loaded} onClick={audioPlayer.prev} />
        <PlayButton variant="default" iconSize={18} className="size-10 rounded-full" />
        <NextButton />
        <FadeOutButton />
      </div>
      <Volume />
      {stopAfter && (
        <div className="mb-1 flex items-center gap-2 rounded-field bg-brand-tint pl-2.5 text-caption text-brand-ink">
          <Icon name="stop" size={12} />
          <span className="flex-1">{t('audio.stopsAfter')}</span>
          <IconButton
            icon="x"
            size="iconSm"
            label={t('audio.keepPlaying')}
            onClick={() => audioPlayer.setStopAfter(false)}
          />
        </div>
      )}
      <OutputPicker />
    </section>
  )
}
