import { isValidId } from '#core/ids.ts'
import { PLAYLIST_LIMITS } from '#core/limits.ts'
import { compact } from '#core/parse.ts'
import type { PlaylistItem } from '#core/running-order/playlist.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { type Slide, SLIDE_ID_RE } from '#core/slide.ts'
import { chordLinesByLyric, chordsForLines } from '#core/songs/chord-sheet.ts'
import { applyFooter, type CopyrightSlides } from '#core/songs/copyright.ts'
import { normalizeTranspose } from '#core/songs/transpose.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { isTextSlide } from '#render/layout/slide-elements.ts'
import { expandSlides } from '#render/paginate.ts'
import { domMeasureText, measureGeneration } from '#render/text/measure.ts'
import { createWeakMemo } from '../data/weak-memo.ts'
import { isScriptureType } from './items.ts'

type Themes = readonly PresentationTheme[]

export interface FooterOptions {
  footerFor?: (item: ServiceItem) => string | null
  placement?: CopyrightSlides
  scriptureReference?: boolean
  chordSheetFor?: (item: ServiceItem) => string | null | undefined
}

// Every edit publishes the whole running order. What has not changed keeps its identity, so it is neither measured
// nor drawn again.
const rememberPages = createWeakMemo<Slide[]>()
const rememberAnnotated = createWeakMemo<Slide[]>()
const rememberItem = createWeakMemo<PlaylistItem>()

export function themeForItem(
  item: { themeId?: string | undefined },
  themes: Themes,
  activeThemeId: string,
): PresentationTheme | undefined {
  const byId = (id: string | undefined) => themes.find((theme) => theme.id === id)
  return byId(item.themeId) ?? byId(activeThemeId) ?? themes[0]
}

function withReference(slide: Slide): Slide {
  const primary = slide.label.trim()
  if (!primary || !isTextSlide(slide)) return slide
  return { ...slide, reference: compact({ primary, secondary: slide.secondaryLabel?.trim() || undefined }) }
}

export function paginateItem(
  { type, slides }: Pick<ServiceItem, 'type' | 'slides'>,
  theme: PresentationTheme | undefined,
  scriptureReference: boolean,
  measure = domMeasureText,
): Slide[] {
  const flow = isScriptureType(type)
  // The reference comes first because it takes room from the text.
  return expandSlides(flow && scriptureReference ? slides.map(withReference) : slides, theme, measure, {
    flow,
  })
}

function withChords(pages: Slide[], sheet: string, semitones: number): Slide[] {
  const byLyric = chordLinesByLyric(sheet)
  if (byLyric.size === 0) return pages
  return pages.map((page) =>
    isTextSlide(page) ? compact({ ...page, chords: chordsForLines(page.lines, byLyric, semitones) }) : page,
  )
}

/** The running order as pages. A bad or repeated id is left out: the main process would refuse the whole list for it. */
export function buildPlaylist(
  items: readonly ServiceItem[],
  themes: Themes,
  activeThemeId: string,
  measure = domMeasureText,
  { scriptureReference = false, placement, footerFor, chordSheetFor }: FooterOptions = {},
): PlaylistItem[] {
  const published = new Map<string, PlaylistItem>()
  for (const item of items) {
    const { id, title, type, themeId, loop, transition, macroId } = item
    if (!isValidId(id) || published.has(id)) continue
    const theme = themeForItem(item, themes, activeThemeId)
    const inputs = [type, theme, scriptureReference, measure, measureGeneration()]
    const pages = rememberPages(item.slides, inputs, () =>
      paginateItem(item, theme, scriptureReference, measure)
        .filter((page) => SLIDE_ID_RE.test(page.id))
        // One page more, and the main process would refuse the whole running order.
        .slice(0, PLAYLIST_LIMITS.slidesPerItem),
    )
    const footer = footerFor?.(item) ?? null
    const sheet = chordSheetFor?.(item) ?? ''
    const semitones = normalizeTranspose(item.transpose)
    const slides = rememberAnnotated(pages, [footer, placement, sheet, semitones], () =>
      withChords(applyFooter(pages, footer, placement), sheet, semitones),
    )
    published.set(
      id,
      rememberItem(item, [slides], () =>
        compact({ id, title, type, themeId, loop, transition, macroId, slides }),
      ),
    )
  }
  return [...published.values()]
}
