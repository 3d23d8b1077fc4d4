import type { PlaylistItem, SlideRef } from '../running-order/playlist.ts'
import type { Slide } from '../slide.ts'
import { baseId } from '../songs/arrangement.ts'
import { findItem, type RunningOrder } from './refs.ts'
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

const lettersOf = ({ lines, secondaryLines = [] }: Slide): string =>
  (lines.length > 0 ? lines : secondaryLines).join('').replace(/\s/g, '')

/** The page on which the letters begin, if they stand in the pages just once. */
function pageWith(letters: string, pages: readonly Slide[]): Slide | undefined {
  const text = pages.map(lettersOf).join('')
  const start = text.indexOf(letters)
  if (!letters || start < 0 || text.includes(letters, start + 1)) return undefined
  let end = 0
  return pages.find((page) => (end += lettersOf(page).length) > start)
}

/** Another theme or a new line cuts a slide in other places, and an edit may part or join slides. */
function followWords(page: Slide, before: PlaylistItem, after: PlaylistItem): Slide | undefined {
  const letters = lettersOf(page)
  const isOfSlide = ({ id }: Slide) => slideIdOfPage(id) === slideIdOfPage(page.id)
  const isUnique = pageWith(letters, before.slides) !== undefined
  return (
    pageWith(letters, after.slides.filter(isOfSlide)) ??
    (isUnique ? pageWith(letters, after.slides) : undefined)
  )
}

/**
 * Where the page that `ref` named in `before` stands in `after`: by its id, unless its words are now on another page.
 * Null when the slide has gone.
 */
export function followPage(ref: SlideRef, before: RunningOrder, after: RunningOrder): SlideRef | null {
  const [old, now] = [findItem(before, ref), findItem(after, ref)]
  const page = old?.slides[ref.slideIndex]
  if (!page || !now) return null
  const to = (slideIndex: number) => ({ itemId: ref.itemId, slideIndex })
  const repeat = followRepeat(ref.slideIndex, old, now)
  if (repeat !== undefined) return to(repeat)
  const pagesIn = ({ slides }: PlaylistItem, idOf = (pageId: string) => pageId) =>
    slides.flatMap(({ id }, index) => (idOf(id) === idOf(page.id) ? index : []))
  const [places, newPlaces] = [pagesIn(old), pagesIn(now)]
  // An id may repeat within an item: the second such page follows the second.
  if (places.length > 1 || newPlaces.length > 1) {
    const place = newPlaces[places.indexOf(ref.slideIndex)]
    return place === undefined ? null : to(place)
  }
  const place = newPlaces[0] ?? pagesIn(now, slideIdOfPage).at(-1)
  const samePage = place === undefined ? undefined : now.slides[place]
  const moved = samePage && lettersOf(samePage) === lettersOf(page) ? undefined : followWords(page, old, now)
  const found = moved ?? samePage
  return found ? to(now.slides.indexOf(found)) : null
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
