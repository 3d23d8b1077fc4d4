import { useEffect, useState } from 'react'
import type { VideoPlayback } from '#core/show/snapshot.ts'
import { useByValue } from '../use-by-value.ts'
import { type ContentFrame, type FrameContent, settleFrames, stepFrames } from './frames.ts'
import { type OptionalTransition, transitionMs } from './transitions.ts'

/** An animation starts a frame or two after the change that it belongs to. */
const SETTLE_MARGIN_MS = 80

interface Wanted<T> {
  content: FrameContent<T> | null
  transition: OptionalTransition
}

interface Stack<T> {
  wanted: Wanted<T>
  playback: VideoPlayback | null
  counter: number
  frames: readonly ContentFrame<T>[]
  /** By frame id. With the next video's record, a leaving one would jump back to its beginning. */
  leftWith: ReadonlyMap<number, VideoPlayback | null>
}

const playbackOf = <T>({ leftWith, playback }: Stack<T>, { id, phase }: ContentFrame<T>) =>
  phase === 'in' ? playback : (leftWith.get(id) ?? null)

function advance<T>(stack: Stack<T>, wanted: Wanted<T>, playback: VideoPlayback | null): Stack<T> {
  if (wanted === stack.wanted) return playback === stack.playback ? stack : { ...stack, playback }
  const counter = stack.counter + 1
  const frames = stepFrames(stack.frames, wanted.content, wanted.transition, counter)
  return {
    wanted,
    playback,
    counter,
    frames: transitionMs(wanted.transition) > 0 ? frames : settleFrames(frames),
    leftWith: new Map(stack.frames.map((frame) => [frame.id, playbackOf(stack, frame)])),
  }
}

/** The content with what is still leaving, each with the playback record that its video follows. */
export function useFrames<T>(
  content: FrameContent<T> | null,
  transition: OptionalTransition,
  currentPlayback: VideoPlayback | null,
): { frame: ContentFrame<T>; playback: VideoPlayback | null }[] {
  const wanted = useByValue({ content, transition })
  const playback = useByValue(currentPlayback)
  const [last, setStack] = useState<Stack<T>>(() => ({
    wanted,
    playback,
    counter: 0,
    frames: stepFrames([], wanted.content, null, 0),
    leftWith: new Map(),
  }))

  // Advanced while drawing, not in an effect: the new slide is in the very next picture.
  const stack = advance(last, wanted, playback)
  if (stack !== last) setStack(stack)

  const moving = stack.frames.some(({ enter, exit }) => enter || exit)
  useEffect(() => {
    if (!moving) return undefined
    const settle = () =>
      setStack((now) => (now.wanted === wanted ? { ...now, frames: settleFrames(now.frames) } : now))
    const timer = setTimeout(settle, transitionMs(wanted.transition) + SETTLE_MARGIN_MS)
    return () => clearTimeout(timer)
  }, [wanted, moving])

  return stack.frames.map((frame) => ({ frame, playback: playbackOf(stack, frame) }))
}
