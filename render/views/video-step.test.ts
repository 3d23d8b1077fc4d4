/*
 * Checks `stepVideo` on a plain object that stands for a video of 30 seconds: each row gives a
 * starting state, a record and the position and pause expected after one step.
 */
import { expect, test } from 'vitest'
import type { VideoPlayback } from '#core/show/snapshot.ts'
import { stepVideo } from './video-step.ts'

/**
 * The step below runs at 1500, which is 500 ms after `at`. An offset of 11,500 for 12 seconds thus
 * comes out at exactly 12.
 */
const playingAt = (seconds: number): VideoPlayback => ({
  paused: false,
  offsetMs: seconds * 1000 - 500,
  at: 1000,
})

// The columns are a name, changes to the default video, the record, `held`, and the expected
// `currentTime` and `paused`. In the loop row at 30.1 the target is 0.1: the video at 29.9 is only
// 0.2 away across the seam and is left alone.
test.each<[string, object, VideoPlayback | null, boolean, number, boolean]>([
  ['a paused record', { paused: false }, { paused: true, offsetMs: 12_000, at: null }, false, 12, true],
  ['a playing record', {}, playingAt(12), false, 12, false],
  ['300 ms behind', { currentTime: 11.7 }, playingAt(12), false, 11.7, false],
  ['400 ms behind', { currentTime: 11.6 }, playingAt(12), false, 12, false],
  ['past the end', { paused: false }, playingAt(45), false, 30, true],
  ['past the end of a loop', { loop: true }, playingAt(45), false, 15, false],
  [
    'just behind where a loop begins again',
    { loop: true, currentTime: 29.9 },
    playingAt(30.1),
    false,
    29.9,
    false,
  ],
  ['no length yet', { duration: Number.NaN }, playingAt(45), false, 45, false],
  ['held under black', { paused: false, currentTime: 12 }, playingAt(12), true, 12, true],
  ['no record', { currentTime: 7 }, null, false, 7, false],
  ['no record, held', { paused: false, currentTime: 7 }, null, true, 7, true],
])('a video of 30 s: %s', (_what, before, playback, held, currentTime, paused) => {
  const video = {
    currentTime: 0,
    duration: 30,
    ended: false,
    loop: false,
    paused: true,
    ...before,
    // Must return a promise, because `stepVideo` calls `catch` on the result.
    play: async () => void (video.paused = false),
    pause: () => void (video.paused = true),
  }
  stepVideo(video, playback, 1500, held)
  expect(video).toMatchObject({ currentTime, paused })
})
