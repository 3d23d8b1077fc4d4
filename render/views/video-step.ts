import { type VideoPlayback, videoPositionMs } from '#core/show/snapshot.ts'

/** A seek is seen and heard, so a smaller difference is left alone. */
const MAX_DRIFT_SECONDS = 0.35

type Video = Pick<
  HTMLVideoElement,
  'currentTime' | 'duration' | 'ended' | 'loop' | 'paused' | 'play' | 'pause'
>

/** False once the video is over. */
function moveTo(video: Video, seconds: number): boolean {
  const { duration, loop } = video
  const hasLength = Number.isFinite(duration) && duration > 0
  if (hasLength && !loop && seconds >= duration) {
    if (!video.ended) video.currentTime = duration
    return false
  }
  const wraps = hasLength && loop
  const target = wraps ? seconds % duration : seconds
  const apart = Math.abs(video.currentTime - target)
  // The end of a loop is next to its beginning.
  if ((wraps ? Math.min(apart, duration - apart) : apart) > MAX_DRIFT_SECONDS) video.currentTime = target
  return true
}

/** Brings a video to where the record says it is at `now`. Without a record it runs by itself. */
export function stepVideo(video: Video, playback: VideoPlayback | null, now: number, held: boolean): void {
  const running = !playback || (moveTo(video, videoPositionMs(playback, now) / 1000) && !playback.paused)
  if (held || !running) video.pause()
  else if (video.paused && !video.ended) video.play().catch(() => {})
}
