/*
 * Splits text slides into pages that fit the theme's text area. `expandSlides` passes each text
 * slide to `paginate` and turns the returned texts into slides with their own ids, labels and
 * reference flags. `paginate` fills one page after another, asking `mostThatFit` for the largest
 * count of units whose blocks are no higher than the area. A unit is a whole line, or a piece of
 * running text when `flow` is set. The second language is cut in proportion to the first.
 */
import type { Slide, SlideReference } from '#core/slide.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { isTextSlide } from './layout/slide-elements.ts'
import { buildBlocks } from './layout/text-blocks.ts'
import { textArea, type ThemeLook, themeLook } from './layout/theme-look.ts'
import { FIT_TOLERANCE } from './text/fit-scale.ts'
import type { MeasureText } from './text/model.ts'
import { flowUnits, joinUnits } from './text/words.ts'
import { blocksHeight, rememberingLineCounts } from './text/wrap.ts'

/**
 * Without `flow`, pages break only between the given lines, and a line is kept whole even when it
 * is too long for a page.
 */
export interface ExpandOptions {
  /** The lines are one running text, broken between any two words. */
  flow?: boolean
}

export interface PageText {
  lines: string[]
  secondaryLines?: string[]
}

/**
 * The two travel together because `buildBlocks` is given the theme only along with a reference.
 */
export interface ReferenceInfo {
  reference: SlideReference
  theme: PresentationTheme
}

/** Enough lines or words for most slides to be settled by one measurement. */
const FIRST_GUESS = 32

export const pageId = (slideId: string, page: number): string =>
  page === 0 ? slideId : `${slideId}:p:${page}`

/** Where the second language is cut when the first is cut at `index`. */
export function secondaryIndex(index: number, primaryCount: number, secondaryCount: number): number {
  // Without this the division below could be 0 / 0.
  if (primaryCount === 0) return 0
  // With 3 units against 5, the cuts for 0, 1, 2 and 3 are 0, 2, 3 and 5. One page's end is the
  // next page's start, so nothing is lost or repeated; the last cut takes whatever is left.
  return index >= primaryCount ? secondaryCount : Math.round((index * secondaryCount) / primaryCount)
}

/**
 * The largest count up to `most` that fits, or 1. It is sought outward from a guess in doubling strides,
 * so no candidate is much longer than a page, however long the text.
 */
function mostThatFit(fits: (count: number) => boolean, guess: number, most: number): number {
  // One unit is accepted without being tried, so that a page is never empty and the caller's loop
  // advances.
  let fitting = 1
  let tooMany = most + 1
  // It holds that `fitting` is accepted and `tooMany` is not. With a guess of 32, 100 units and
  // room for 40, the counts tried are 32, 33, 35, 39, 47, 43, 41 and 40. This needs `fits` to stay
  // false once it has become false for a smaller count.
  for (let count = guess, stride = 1; tooMany - fitting > 1; stride *= 2) {
    // A stride that leaves the open range is replaced by its middle, so each trial narrows the
    // range and the loop ends.
    if (count <= fitting || count >= tooMany) count = Math.floor((fitting + tooMany) / 2)
    if (fits(count)) {
      fitting = count
      count += stride
    } else {
      tooMany = count
      count -= stride
    }
  }
  return fitting
}

export function paginate(
  lines: readonly string[],
  secondaryLines: readonly string[] | undefined,
  look: ThemeLook,
  measure: MeasureText,
  info?: ReferenceInfo,
  flow = false,
): PageText[] {
  const unitsOf = (text: readonly string[]) => (flow ? flowUnits(text.join(' ')) : text)
  // An empty slice stays an empty list instead of becoming one blank line.
  const linesOf = (units: string[]) => (flow && units.length > 0 ? [joinUnits(units)] : units)
  const primary = unitsOf(lines)
  const secondary = unitsOf(secondaryLines ?? [])

  if (primary.length === 0) {
    // A slide without text still gets one page, so it keeps its place in the running order.
    if (!secondaryLines || secondary.length === 0) return [{ lines: [] }]
    // In the call below the second language plays the part of the first, so its reference must
    // stand in `primary`; the first language's reference serves if it has none.
    const own = info && {
      ...info,
      reference: { primary: info.reference.secondary || info.reference.primary },
    }
    const pages = paginate(
      secondaryLines,
      undefined,
      { ...look, primary: look.secondary },
      measure,
      own,
      flow,
    )
    // The texts go back to the second language's field, which undoes the exchange.
    return pages.map((page) => ({ lines: [], secondaryLines: page.lines }))
  }

  const cut = (index: number) => secondaryIndex(index, primary.length, secondary.length)
  const pageText = (start: number, end: number): PageText => ({
    lines: linesOf(primary.slice(start, end)),
    ...(secondary.length > 0 && { secondaryLines: linesOf(secondary.slice(cut(start), cut(end))) }),
  })
  const area = textArea(look)
  const counter = rememberingLineCounts()
  const fits = (start: number, end: number) => {
    // The flags are set for the range being tried, so the measured height includes the reference
    // as it would stand on that very page.
    const reference = info && { ...info.reference, firstPage: start === 0, lastPage: end === primary.length }
    const blocks = buildBlocks({ ...pageText(start, end), reference }, look, info?.theme)
    return blocksHeight(blocks, look.frame, 1, area.width, measure, counter) <= area.height + FIT_TOLERANCE
  }

  const pages: PageText[] = []
  // `count` carries over as the guess for the next page, which is usually about as full. Fourteen
  // lines with room for five are guessed at 14, 5 and 4, and give pages of 5, 5 and 4.
  for (let start = 0, count = FIRST_GUESS; start < primary.length; start += count) {
    const left = primary.length - start
    count = mostThatFit((tried) => fits(start, start + tried), Math.min(count, left), left)
    pages.push(pageText(start, start + count))
  }
  return pages
}

/** The pages of the slides, as the running order is published: a `SlideRef` counts these. */
export function expandSlides(
  slides: readonly Slide[],
  theme: PresentationTheme | null | undefined,
  measure: MeasureText,
  { flow }: ExpandOptions = {},
): Slide[] {
  if (!theme) return [...slides]
  const look = themeLook(theme)
  return slides.flatMap((slide) => {
    if (!isTextSlide(slide)) return slide
    // The whole translation is left out of `kept`; otherwise a page could inherit all of it
    // instead of its own share.
    const { secondaryLines, ...kept } = slide
    const { reference } = slide
    const pages = paginate(
      slide.lines,
      secondaryLines,
      look,
      measure,
      reference && { reference, theme },
      flow,
    )
    return pages.map((page, index): Slide => ({
      ...kept,
      id: pageId(slide.id, index),
      label: index === 0 ? slide.label : `${slide.label} (${index + 1})`,
      lines: page.lines,
      ...(secondaryLines?.length ? { secondaryLines: page.secondaryLines ?? [] } : {}),
      ...(reference && {
        reference: { ...reference, firstPage: index === 0, lastPage: index === pages.length - 1 },
      }),
    }))
  })
}
