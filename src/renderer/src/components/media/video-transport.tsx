/*
 * Draws the play, restart and seek controls for the video on program. The position is worked out
 * from the layer's playback state and the stage clock, not read from a player, and the length
 * comes from `useVideoDuration`. A drag lives in local state until the release sends a single seek
 * to the store.
 */
import { useState } from 'react'
import { type MediaLayer, videoPositionMs } from '#core/show/snapshot.ts'
import { useStageClock } from '#render/clock.ts'
import { useT } from '../../i18n.tsx'
import { videoPause, videoPlay, videoSeek } from '../../store/show.ts'
import { useStore } from '../../store/state.ts'
import { Icon, IconButton, Slider } from '../../ui/index.ts'
import { formatSeconds } from '../../utils/library/media.ts'
import { useVideoDuration } from './use-video-duration.ts'

const timeText = (ms: number) => formatSeconds(ms / 1000)

/** Where the outputs are, worked out as they work it out. */
function positionMs({ playback, slide }: MediaLayer, now: number, duration: number | null): number {
  const position = playback ? videoPositionMs(playback, now) : 0
  if (duration === null) return position
  // With a duration of 10,000 ms, a position of 23,000 becomes 3,000 for a loop and stops at
  // 10,000 otherwise.
  return slide.media?.loop ? position % duration : Math.min(position, duration)
}

function TransportBar({ video }: { video: MediaLayer }) {
  const t = useT()
  const { hash, playback, slide, background } = video
  // A layer without playback counts as not playing, so the button offers play.
  const playing = !!playback && !playback.paused
  // A short interval keeps the time moving during playback; otherwise a long one spares needless
  // renders.
  const now = useStageClock(playing ? 250 : 60_000)
  // While this is null the slider is disabled, the total is left out and `max` falls back to 1.
  const duration = useVideoDuration(hash)
  // While the thumb is held only the time follows it; the outputs move once, at the release.
  const [scrub, setScrub] = useState<{ hash: string; ms: number } | null>(null)
  // A held position belongs to the video it was taken on. Setting state during render makes React
  // start over at once, so the next video is not painted with the old thumb position.
  if (scrub && scrub.hash !== hash) setScrub(null)
  // It has to be `??`, because 0 is a valid place to drag to.
  const shown = scrub?.ms ?? positionMs(video, now, duration)

  /** The thumb waits for the answer, or it would jump back to the old position for a moment. */
  function release() {
    // Each move of the thumb creates a new object, so comparing by identity clears just the
    // position that was sent. If the operator starts another drag before the answer arrives, that
    // drag is kept.
    if (scrub) void videoSeek(scrub.ms).then(() => setScrub((held) => (held === scrub ? null : held)))
  }

  return (
    <div role="group" aria-label={t('video.transport')} className="flex shrink-0 items-center gap-0.5">
      <IconButton
        size="iconSm"
        variant="subtle"
        icon={playing ? 'pause' : 'play'}
        label={t(playing ? 'video.pause' : 'video.play')}
        onClick={() => void (playing ? videoPause() : videoPlay())}
      />
      <IconButton
        size="iconSm"
        icon="skipBack"
        label={t('video.restart')}
        onClick={() => void videoSeek(0)}
      />
      <div className="ml-1 flex min-w-0 flex-1 flex-col">
        <p className="flex items-center gap-1.5 text-2xs text-ink-3">
          {background && (
            <span className="font-semibold whitespace-nowrap text-brand-ink">
              {t('mediaOptions.backgroundBadge')}
            </span>
          )}
          <span data-wants-room={!background || undefined} className="min-w-0 flex-1 truncate">
            {slide.label}
          </span>
          {slide.media?.loop && <Icon name="loop" size={12} label={t('mediaOptions.loop')} />}
          <span className="shrink-0 text-ink-2 tabular-nums">
            {timeText(shown)}
            {duration !== null && ` / ${timeText(duration)}`}
          </span>
        </p>
        <Slider
          tone="live"
          className="h-4"
          max={Math.max(1, Math.round(duration ?? 1))}
          step={100}
          value={Math.round(shown)}
          disabled={duration === null}
          aria-label={t('video.seek')}
          aria-valuetext={timeText(shown)}
          onValueChange={(ms) => setScrub({ hash, ms })}
          onPointerUp={release}
          onKeyUp={release}
          onPointerCancel={() => setScrub(null)}
          onBlur={() => setScrub(null)}
        />
      </div>
    </div>
  )
}

/** Exists, and ticks, only while a video is on program. */
export function VideoTransport() {
  const media = useStore((state) => state.presentation.layers.media)
  return media?.kind === 'video' ? <TransportBar video={media} /> : null
}
