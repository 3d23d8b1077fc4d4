import type { PlaylistItem, SlideRef } from '../running-order/playlist.ts'
import { baseId } from '../songs/arrangement.ts'
import { findItem, resolveSlide, type RunningOrder } from './refs.ts'
import type { PresentationSnapshot } from './snapshot.ts'

/** The first page of a slide has the slide's id; the others add ":p:" and their number. */
export const slideIdOfPage = (pageId: string): string => pageId.replace(/:p:\d+$/, '')

/** The ids of an item's pages without the numbers that an arrangement gives to repeats. */
const sectionPages = ({ slides }: PlaylistItem): string[] =>
  slides.map(({ id }) => baseId(slideIdOfPage(id)) + id.slice(slideIdOfPage(id).length))

/**
 * Repeats are numbered along the item, so adding or removing one chorus gives the later ones other ids. Then only
 * the pages around it tell which is which. Undefined when the ids still hold.
 */
function followRepeat(from: number, before?: PlaylistItem, after?: PlaylistItem): number | undefined {
  if (before?.type !== 'song' || !after) return undefined
  const [old, now] = [sectionPages(before), sectionPages(after)]
  const repeatsIn = (pages: string[]) => pages.flatMap((page, index) => (page === old[from] ? index : []))
  const idCount = ({ slides }: PlaylistItem, pages: string[]) =>
    new Set(repeatsIn(pages).map((index) => slides[index]?.id)).size
  if (idCount(before, old) === idCount(after, now)) return undefined

  function sharedNeighbours(to: number): number {
    let count = 0
    for (const step of [1, -1]) {
      for (let away = step; old[from + away] && old[from + away] === now[to + away]; away += step) count++
    }
    return count
  }
  return repeatsIn(now).toSorted((a, b) => sharedNeighbours(b) - sharedNeighbours(a))[0]
}

/**
 * Where the page that `ref` named in `before` stands in `after`; the last page of its slide when that has become
 * shorter. Null when the slide has gone.
 */
export function followPage(ref: SlideRef, before: RunningOrder, after: RunningOrder): SlideRef | null {
  const id = resolveSlide(before, ref)?.id
  if (id === undefined) return null
  const repeat = followRepeat(ref.slideIndex, findItem(before, ref), findItem(after, ref))
  if (repeat !== undefined) return { itemId: ref.itemId, slideIndex: repeat }
  const indicesIn = (order: RunningOrder, matches: (pageId: string) => boolean) =>
    findItem(order, ref)?.slides.flatMap((page, index) => (matches(page.id) ? index : [])) ?? []
  const isSame = (pageId: string) => pageId === id
  const same = indicesIn(after, isSame)
  // An id may repeat within an item: the second such page follows the second.
  const slideIndex =
    same.length > 0
      ? same[indicesIn(before, isSame).indexOf(ref.slideIndex)]
      : indicesIn(after, (pageId) => slideIdOfPage(pageId) === slideIdOfPage(id)).at(-1)
  return slideIndex === undefined ? null : { itemId: ref.itemId, slideIndex }
}

/** Cues are page numbers, and a new verse, theme or font renumbers the pages under them. */
export function followPages(
  snapshot: PresentationSnapshot,
  before: RunningOrder,
  after: RunningOrder,
): PresentationSnapshot {
  const follow = (ref: SlideRef) => followPage(ref, before, after) ?? ref
  const { preview, program, layers } = snapshot
  const { media, slide } = layers
  return {
    ...snapshot,
    preview: preview && follow(preview),
    program: program && follow(program),
    layers: {
      ...layers,
      media: media && { ...media, ref: follow(media.ref) },
      slide: slide && { ...slide, ref: follow(slide.ref) },
    },
  }
}
