/*
 * Applies play, pause and seek to the video on the media layer. Each intent rewrites a small
 * record of offset and start time, from which the position is computed.
 */
import { clampNumber } from '../parse.ts'
import { MAX_SEEK_MS, type VideoIntent } from './intent.ts'
import { type Outcome, withLayers } from './machine.ts'
import { type PresentationSnapshot, type VideoPlayback, videoPositionMs } from './snapshot.ts'

function nextPlayback(playback: VideoPlayback, intent: VideoIntent, now: number): VideoPlayback {
  const from = (offsetMs: number, paused: boolean) => ({ paused, offsetMs, at: paused ? null : now })
  switch (intent.type) {
    case 'videoPlay':
      // A playing video keeps its record: a new `at` with the old offset would throw it back.
      return playback.paused ? from(playback.offsetMs, false) : playback
    case 'videoPause':
      return from(videoPositionMs(playback, now), true)
    case 'videoSeek':
      // Seeking while paused stays paused; while playing, the count restarts at `now`.
      return from(clampNumber(intent.ms, 0, MAX_SEEK_MS, 0), playback.paused)
  }
}

export function reduceVideo(snapshot: PresentationSnapshot, intent: VideoIntent, now?: number): Outcome {
  const { media } = snapshot.layers
  if (now === undefined) return 'invalid-intent'
  if (media?.kind !== 'video') return 'no-video'
  const playback = nextPlayback(media.playback ?? { paused: false, offsetMs: 0, at: 0 }, intent, now)
  return withLayers(snapshot, { media: { ...media, playback } })
}
