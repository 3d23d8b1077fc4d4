import { type OptionalTransition, transitionCss, transitionMs } from './transitions.ts'

export interface FrameContent<T> {
  /** Content with another key is another frame. */
  key: string
  value: T
}

export interface ContentFrame<T> {
  id: number
  content: FrameContent<T>
  phase: 'in' | 'out'
  /** CSS animations; empty for none. */
  enter: string
  exit: string
}

const MAX_OUTGOING = 3

const isIncoming = ({ phase }: ContentFrame<unknown>) => phase === 'in'

/** The frames, from the bottom to the top, once `content` is what should be shown. */
export function stepFrames<T>(
  frames: readonly ContentFrame<T>[],
  content: FrameContent<T> | null,
  transition: OptionalTransition,
  id: number,
): readonly ContentFrame<T>[] {
  const current = frames.find(isIncoming)
  if (content && current?.content.key === content.key) {
    return frames.map((frame) => (frame === current ? { ...frame, content } : frame))
  }
  if (!current && !content) return frames

  const { enter, exit } = transitionCss(transition)
  const outgoing = frames
    .filter((frame) => transitionMs(transition) > 0 && frame.content.key !== content?.key)
    .map((frame): ContentFrame<T> => (frame === current ? { ...frame, phase: 'out', exit } : frame))
    .slice(-MAX_OUTGOING)
  return content ? [...outgoing, { id, content, phase: 'in', enter, exit: '' }] : outgoing
}

/** The frame that stays loses its animation, which would run again whenever the stage is hidden and shown. */
export const settleFrames = <T>(frames: readonly ContentFrame<T>[]): ContentFrame<T>[] =>
  frames.filter(isIncoming).map((frame) => ({ ...frame, enter: '' }))
