/*
 * Draws the running order as one scrolling pane with a group of cards per item, or a placeholder
 * while it is loading or empty. Groups pairs each item with its published slides by position and
 * marks which are cued, selected or on air. MeasureCards and FollowShow draw beside the pane and
 * share its ref; the measured sizes go onto the pane as style properties, so a resize needs no
 * React render.
 */
import { memo, type RefObject, useLayoutEffect, useRef } from 'react'
import { useShallow } from 'zustand/react/shallow'
import type { Slide } from '#core/slide.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { LazyPane, Panel, PanelHeader } from '../../ui/index.ts'
import { cardMeasures } from './card-layout.ts'
import { FlowGroup } from './flow-group.tsx'
import { FollowShow } from './follow-show.tsx'
import { publishedItem } from './item-pages.ts'
import { NoSlides } from './no-slides.tsx'
import { ThumbSizeSlider } from './thumb-size-slider.tsx'

/**
 * One shared array, so that an item without published pages gets the same slides prop on each
 * render; a new empty array would count as a change.
 */
const NO_PAGES: Slide[] = []

/** Hands the cards' size to the blank groups through the style sheet: a drag of a divider draws none of them again. */
function MeasureCards({ paneRef }: { paneRef: RefObject<HTMLElement | null> }) {
  const thumbSize = useStore((state) => state.layout.thumbSize)
  const aspectRatio = useStore((state) => state.outputAspectRatio)
  // A layout effect runs before the browser paints, so the first frame already has the sizes.
  useLayoutEffect(() => {
    const pane = paneRef.current
    const group = pane?.firstElementChild
    // Without a pane or a first child there is no width to measure, and no property is set.
    if (!pane || !group) return undefined
    const measure = () => {
      const measures = cardMeasures(group.getBoundingClientRect().width, thumbSize, aspectRatio)
      for (const [name, value] of Object.entries(measures)) pane.style.setProperty(name, value)
    }
    // The observer's first report comes only after layout, so the sizes are set once by hand here.
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(pane)
    // A new thumbnail size or aspect ratio starts a new observer; the old one must stop, or it
    // would write sizes worked out from the old values.
    return () => observer.disconnect()
  }, [paneRef, thumbSize, aspectRatio])
  return null
}

function Groups() {
  const items = useStore((state) => state.serviceItems)
  // The map makes a new array each time, so it is compared entry by entry; otherwise any store
  // change would count as new pages. Entry i belongs to item i and is undefined when nothing is
  // published for it.
  const pages = useStore(
    useShallow((state) => state.serviceItems.map(({ id }) => publishedItem(state, id)?.slides)),
  )
  const selectedId = useStore((state) => state.selectedItemId)
  const cueId = useStore((state) => state.presentation.preview?.itemId)
  const programId = useStore((state) => state.presentation.program?.itemId)
  // An item can be the program while the show is not live, so onAir needs both.
  const isLive = useStore((state) => state.presentation.isLive)
  const paneRef = useRef<HTMLDivElement>(null)
  // MeasureCards has to stand after LazyPane: React attaches refs and runs layout effects in tree
  // order, and its effect needs the pane in the ref.
  return (
    <>
      <LazyPane ref={paneRef} className="isolate bg-well [--card-clearance:64px] [scrollbar-gutter:stable]">
        <div>
          {items.map((item, index) => (
            <FlowGroup
              key={item.id}
              item={item}
              slides={pages[index] ?? NO_PAGES}
              index={index}
              eager={item.id === cueId || item.id === programId}
              selected={item.id === selectedId}
              onAir={isLive && item.id === programId}
            />
          ))}
        </div>
      </LazyPane>
      <MeasureCards paneRef={paneRef} />
      <FollowShow paneRef={paneRef} />
    </>
  )
}

/** The whole running order as one stream of cards: what comes next is in view before it is needed. */
export const ShowFlow = memo(function ShowFlow() {
  const t = useT()
  const hasItems = useStore((state) => !state.isLoading && state.serviceItems.length > 0)
  return (
    <Panel as="div">
      <PanelHeader title={t('shell.slides')} actions={<ThumbSizeSlider />} />
      {hasItems ? (
        <Groups />
      ) : (
        <NoSlides icon="list" title={t('service.emptyTitle')} description={t('service.emptyHint')} />
      )}
    </Panel>
  )
})
