/*
 * Draws the pages of one item as a grid of clickable cards and marks which page is cued, on
 * program or live. The same grid serves a row of the running order and a library preview:
 * `libraryPreview` decides which actions a click or a context menu runs, and it switches the cue
 * and program marks off. Store selectors turn the show's slide references into indexes, so that
 * `stateOf` has only numbers to compare.
 */
import { memo, type MouseEvent } from 'react'
import type { SlideRef } from '#core/running-order/playlist.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { Slide } from '#core/slide.ts'
import { useT } from '../../i18n.tsx'
import { activateSlide, cueSlide } from '../../store/show.ts'
import { getState, useStore } from '../../store/state.ts'
import { useContextMenu } from '../../ui/index.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'
import { aimDoubleClick, isRepeatedClick } from '../../utils/input/double-click.ts'
import { cardGridStyle } from './card-layout.ts'
import { previewPageActions } from './from-library.ts'
import { useItemTheme } from './item-pages.ts'
import { type CardState, SlideCard, slideName } from './slide-card.tsx'
import { librarySlideMenu, slideMenu } from './slide-menu.ts'

interface SlideCardsProps {
  item: ServiceItem
  /** For an item of the running order its published pages: a card's index is then the index of a cue. */
  slides: readonly Slide[]
  libraryPreview?: boolean | undefined
}

export const SlideCards = memo(function SlideCards({ item, slides, libraryPreview }: SlideCardsProps) {
  const t = useT()
  const openMenu = useContextMenu()
  const theme = useItemTheme(item)
  const aspectRatio = useStore((state) => state.outputAspectRatio)
  const thumbSize = useStore((state) => state.layout.thumbSize)
  // A null reference, a slide of another item and any library preview give -1, which matches no
  // card.
  const indexOf = (ref: SlideRef | null) => (!libraryPreview && ref?.itemId === item.id ? ref.slideIndex : -1)
  const cueIndex = useStore((state) => indexOf(state.presentation.preview))
  const programIndex = useStore((state) => indexOf(state.presentation.program))
  const isLive = useStore((state) => state.presentation.isLive)

  // The order of the checks is the priority: live beats cue, and cue beats program. With both
  // indexes at 2, card 2 is 'live' while the show is live and 'cue' otherwise.
  function stateOf(index: number): CardState {
    if (index === programIndex && isLive) return 'live'
    if (index === cueIndex) return 'cue'
    return index === programIndex ? 'program' : 'idle'
  }

  const onClick = useLatest((index: number, event: MouseEvent) => {
    // The later click of a double click must not cue or go live once more.
    if (isRepeatedClick(event)) return
    const { clickToLive } = getState()
    const { cue, goLive } = libraryPreview
      ? previewPageActions(item, index)
      : { cue: () => cueSlide(item.id, index), goLive: () => activateSlide(item.id, index) }
    // With `clickToLive` on, the single click already goes live, so nothing is left for a double
    // click to do.
    aimDoubleClick(event, clickToLive ? undefined : goLive)
    void (clickToLive ? goLive() : cue())
  })

  const onContextMenu = useLatest((index: number, event: MouseEvent) => {
    const page = slides[index]
    const entries = (libraryPreview ? librarySlideMenu : slideMenu)(t, item, index)
    // An index without a page opens no menu. An empty label falls back to the slide's name as the
    // menu's title.
    if (page) openMenu(event, entries, page.label || slideName(t, page, index))
  })

  return (
    <ul
      aria-label={t('grid.slidesLabel')}
      data-cards-of={libraryPreview ? undefined : item.id}
      style={cardGridStyle(thumbSize)}
      className="isolate grid"
    >
      {slides.map((slide, index) => (
        <SlideCard
          // A stored item may repeat a slide id.
          key={`${index}:${slide.id}`}
          slide={slide}
          index={index}
          state={stateOf(index)}
          pressed={libraryPreview ? undefined : index === cueIndex}
          theme={theme}
          itemType={item.type}
          aspectRatio={aspectRatio}
          onClick={onClick}
          onContextMenu={onContextMenu}
        />
      ))}
    </ul>
  )
})
