import type { PlaylistItem, SlideRef } from '../running-order/playlist.ts'
import type { Slide } from '../slide.ts'
import type { MachineContext } from './machine.ts'

export type RunningOrder = Pick<MachineContext, 'playlist'>
export type Direction = 'next' | 'prev' | 'first' | 'last'

export const refsEqual = (a: SlideRef | null, b: SlideRef | null): boolean =>
  a?.itemId === b?.itemId && a?.slideIndex === b?.slideIndex

export const findItem = ({ playlist }: RunningOrder, ref: SlideRef | null): PlaylistItem | undefined =>
  ref ? playlist.find(({ id }) => id === ref.itemId) : undefined

export const resolveSlide = (context: RunningOrder, ref: SlideRef | null): Slide | null =>
  (ref && findItem(context, ref)?.slides[ref.slideIndex]) ?? null

export const isValidRef = (context: RunningOrder, ref: SlideRef | null): boolean =>
  resolveSlide(context, ref) !== null

export const validRef = (context: RunningOrder, ref: SlideRef | null): SlideRef | null =>
  isValidRef(context, ref) ? ref : null

export const findStandbyItem = ({ playlist }: RunningOrder): PlaylistItem | undefined =>
  playlist.find(({ standby, slides }) => standby && slides.length > 0)

export const firstRef = (item: PlaylistItem | undefined): SlideRef | null =>
  item?.slides.length ? { itemId: item.id, slideIndex: 0 } : null

export const lastRef = (item: PlaylistItem | undefined): SlideRef | null =>
  item?.slides.length ? { itemId: item.id, slideIndex: item.slides.length - 1 } : null

/** Stepping never walks into the standby screen. */
const isInSequence = ({ standby, slides }: PlaylistItem) => !standby && slides.length > 0

/**
 * Next and previous cross into the neighbouring item and stay put at the ends of the running order;
 * first and last stay inside the item. Null only when there is no slide to go to.
 */
function stepRef(context: RunningOrder, ref: SlideRef | null, direction: Direction): SlideRef | null {
  const { playlist } = context
  const item = findItem(context, ref)
  if (!ref || !item?.slides[ref.slideIndex]) {
    return direction === 'last'
      ? lastRef(playlist.findLast(isInSequence))
      : firstRef(playlist.find(isInSequence))
  }
  if (direction === 'first') return firstRef(item)
  if (direction === 'last') return lastRef(item)
  const slideIndex = ref.slideIndex + (direction === 'next' ? 1 : -1)
  if (item.slides[slideIndex]) return { itemId: item.id, slideIndex }
  if (item.standby) return ref
  const position = playlist.indexOf(item)
  const neighbour =
    direction === 'next'
      ? firstRef(playlist.slice(position + 1).find(isInSequence))
      : lastRef(playlist.slice(0, position).findLast(isInSequence))
  return neighbour ?? ref
}

/** A step that leaves the item only when `crossItems` allows it. */
export function navigateRef(
  context: MachineContext,
  ref: SlideRef | null,
  direction: Direction,
): SlideRef | null {
  const target = stepRef(context, ref, direction)
  return ref && target && !context.crossItems && target.itemId !== ref.itemId ? ref : target
}

/** The slide that follows in the running order, whatever `crossItems` says. */
export function peekNext(context: RunningOrder, ref: SlideRef | null): SlideRef | null {
  if (!isValidRef(context, ref)) return null
  const next = stepRef(context, ref, 'next')
  return refsEqual(next, ref) ? null : next
}
