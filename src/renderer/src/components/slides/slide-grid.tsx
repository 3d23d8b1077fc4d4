/*
 * Shows the pages of one item below a header with its title, counts and controls. `SlideGrid`
 * picks the item, `ItemSlides` works out its pages, and these go to `SlideCards` while their
 * number goes to `GridHeader`. The `libraryPreview` flag travels down with the item and switches
 * the source of the pages, the hints and the buttons. The ref of the scrolling pane is shared with
 * `FollowShow`.
 */
import { memo, useLayoutEffect, useRef, useSyncExternalStore } from 'react'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { measureGeneration, onMeasureFontsLoaded } from '#render/text/measure.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import {
  Badge,
  Button,
  cn,
  EmptyState,
  Icon,
  ITEM_TYPE_KEY,
  ITEM_TYPE_META,
  LazyPane,
  Panel,
  Tooltip,
  TypeTile,
} from '../../ui/index.ts'
import { aimDoubleClick } from '../../utils/input/double-click.ts'
import { FollowShow } from './follow-show.tsx'
import { cueFromLibrary } from './from-library.ts'
import { ItemControls } from './item-controls.tsx'
import { localPages, rowPages } from './item-pages.ts'
import { NoSlides } from './no-slides.tsx'
import { SlideCards } from './slide-cards.tsx'
import { ThumbSizeSlider } from './thumb-size-slider.tsx'

interface ShownItem {
  item: ServiceItem
  /**
   * True for the store's `previewItem`, false for a row of the running order.
   */
  libraryPreview: boolean
}

/**
 * `pageCount` counts the pages on show, `item.slides` the stored sections. The header adds the
 * number of sections only where the two differ: 4 sections on 6 pages show both numbers, 4 on 4
 * only the first.
 */
function GridHeader({ item, libraryPreview, pageCount }: ShownItem & { pageCount: number }) {
  const t = useT()
  // The selector returns the message key itself, so that the hint follows the setting. A library
  // preview shows its own hint instead.
  const rowHint = useStore((state) => (state.clickToLive ? 'grid.clickToLiveHint' : 'grid.cueHint'))
  return (
    <header className="@container shrink-0 border-b">
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2 px-3 py-2">
        <TypeTile type={item.type} size="lg" className="@max-md:hidden" />
        <div className="min-w-36 flex-1">
          <h2 className="truncate font-display text-title font-semibold">{item.title}</h2>
          <p className="mt-0.75 flex items-center gap-1.5 overflow-hidden text-caption text-ink-3">
            <Badge
              tone={ITEM_TYPE_META[item.type].tone}
              className={cn(libraryPreview && '@max-[640px]:sr-only')}
            >
              {t(`itemType.${ITEM_TYPE_KEY[item.type]}`)}
            </Badge>
            {libraryPreview && (
              <Badge tone="info" icon="search">
                {t('grid.fromLibrary')}
              </Badge>
            )}
            <span className="whole-facts tabular-nums @2xl:shrink-0">
              <span>{t('grid.slides', { count: pageCount })}</span>
              {pageCount !== item.slides.length && (
                <span className="text-ink-4"> {t('grid.sections', { count: item.slides.length })}</span>
              )}
            </span>
            <span className="truncate @max-2xl:hidden">
              · {t(libraryPreview ? 'grid.libraryHint' : rowHint)}
            </span>
          </p>
        </div>
        <ThumbSizeSlider className={libraryPreview ? '@max-3xl:hidden' : '@max-lg:hidden'} />
        {libraryPreview ? (
          <Tooltip label={t('grid.addAndPresentHint')}>
            <Button
              variant="cue"
              size="sm"
              className="relative"
              disabled={pageCount === 0}
              onClick={(event) => {
                // The item's controls take this button's place: a second click must not press them.
                aimDoubleClick(event)
                // Starts from the first page. The button is disabled when there are no pages, so
                // index 0 exists here.
                void cueFromLibrary(item, 0)
              }}
            >
              <Icon name="plus" />
              <span className="@max-lg:sr-only">{t('grid.addAndPresent')}</span>
            </Button>
          </Tooltip>
        ) : (
          <ItemControls item={item} />
        )}
      </div>
    </header>
  )
}

function ItemSlides({ item, libraryPreview }: ShownItem) {
  const t = useT()
  // A late font breaks a preview's pages anew, and nothing in the store says so.
  useSyncExternalStore(onMeasureFontsLoaded, measureGeneration)
  // A preview and a row get their pages from different functions that take the same arguments, so
  // the choice can be made inside the selector.
  const pages = useStore((state) => (libraryPreview ? localPages : rowPages)(state, item))
  const paneRef = useRef<HTMLDivElement>(null)

  // Not the id: a preview that joins the running order gets a new one, and its cards stay where they are.
  const shown = item.songId ?? item.deckId ?? item.slides[0]?.id
  // Another song or deck starts at the top. A layout effect runs before the browser paints, so the
  // new cards do not flash at the old scroll position. Changes that leave `shown` as it was keep
  // the position, and so does an item without a song, deck or slide, for which `shown` is
  // undefined.
  useLayoutEffect(() => {
    if (shown) paneRef.current?.scrollTo({ top: 0, behavior: 'instant' })
  }, [shown])

  // `shown` is also the key of `FollowShow`: it is mounted afresh for another song or deck, but
  // survives when a preview joins the running order under a new id.
  return (
    <>
      <GridHeader item={item} libraryPreview={libraryPreview} pageCount={pages.length} />
      <LazyPane ref={paneRef} className="bg-well [--card-clearance:12px] [scrollbar-gutter:stable]">
        {pages.length === 0 ? (
          <EmptyState compact icon="file" title={t('grid.noSlides')} className="h-full" />
        ) : (
          <SlideCards item={item} slides={pages} libraryPreview={libraryPreview} />
        )}
      </LazyPane>
      <FollowShow key={shown} paneRef={paneRef} />
    </>
  )
}

/** The pages of one item: the selected row, or what the operator is looking at in the library. */
export const SlideGrid = memo(function SlideGrid() {
  const t = useT()
  const preview = useStore((state) => state.previewItem)
  // Undefined when no row has the selected id. Without a preview the panel then shows its
  // placeholder.
  const row = useStore((state) => state.serviceItems.find(({ id }) => id === state.selectedItemId))
  // A preview hides the selected row without changing the selection. The comparison `item ===
  // preview` below is by reference: it holds when the preview was taken and fails when the row
  // was.
  const item = preview ?? row
  return (
    <Panel as="div">
      {item ? (
        <ItemSlides item={item} libraryPreview={item === preview} />
      ) : (
        <NoSlides icon="grid" title={t('grid.nothingSelected')} description={t('grid.pickItemLibrary')} />
      )}
    </Panel>
  )
})
