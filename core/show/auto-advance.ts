import type { SlideRef } from '../running-order/playlist.ts'
import { findItem, resolveSlide, type RunningOrder } from './refs.ts'
import type { PresentationSnapshot } from './snapshot.ts'

/** The count starts again when any of this changes, and only then. */
export interface Advance {
  from: SlideRef
  seconds: number
  loops: boolean
  slideCount: number
  /** Neither leaves the item: `next` is never sent from its last slide. */
  intent: 'next' | 'first'
}

/** The auto-advance that the slide on air asks for. */
export function dueAdvance(snapshot: PresentationSnapshot, order: RunningOrder): Advance | null {
  const { program, layers, isLive, isBlack } = snapshot
  const item = findItem(order, program)
  const seconds = resolveSlide(order, program)?.duration
  const isShown = isLive && !isBlack && (layers.slide ?? layers.media)
  if (!program || !item || !seconds || !isShown) return null
  const slideCount = item.slides.length
  const loops = item.loop === true
  const isLast = program.slideIndex === slideCount - 1
  if (isLast && (!loops || slideCount === 1)) return null
  return { from: program, seconds, loops, slideCount, intent: isLast ? 'first' : 'next' }
}
