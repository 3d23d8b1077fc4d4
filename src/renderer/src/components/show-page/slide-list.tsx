/*
 * Draws the running order as sections of slide cards, where a click cues a slide and a double
 * click takes it. Each card reads its own tally from the store, so a step of the show redraws the
 * cards whose tally changes and not the list. Visibility is checked in two stages, first the
 * section and then its cards, and a slide's picture is drawn only when both are in view.
 */
import { memo, useEffect, useRef } from 'react'
import type { PlaylistItem, SlideRef } from '#core/playlist.ts'
import { isServiceItemType } from '#core/service-item.ts'
import type { PresentationState } from '#core/show/state.ts'
import type { PresentationTheme } from '#core/theme.ts'
import { SlideStage } from '#render/slide-stage/slide-stage.tsx'
import { useT } from '../../i18n.tsx'
import { Badge, cn, TypeTile } from '../../ui/index.ts'
import { themeForItem } from '../../utils/build-playlist.ts'
import type { Library } from './library.ts'
import { cue, takeCue, useShow } from './store.ts'
import { useOnScreen } from './use-on-screen.ts'

/**
 * The keys double as the set of tallies: `tallyOf` returns one of them, so a new state needs a
 * frame here.
 */
const FRAMES = {
  idle: 'ring-1 ring-line hover:ring-ink-4',
  cue: 'ring-[2.5px] ring-cue-signal',
  program: 'ring-2 ring-live-dim',
  live: 'ring-[2.5px] ring-live-signal',
}

/**
 * The order of the tests decides when cue and program are the same slide: on air it is 'live', off
 * air it is 'cue'. A program slide that is off air and not cued gets the dim 'program' frame.
 */
function tallyOf(
  { preview, program, isLive }: PresentationState,
  { itemId, slideIndex }: SlideRef,
): keyof typeof FRAMES {
  // Both parts must match, since slide indexes start again at 0 in each item. A null ref matches
  // nothing.
  const isHere = (ref: SlideRef | null) => ref?.itemId === itemId && ref.slideIndex === slideIndex
  if (isHere(program) && isLive) return 'live'
  if (isHere(preview)) return 'cue'
  return isHere(program) ? 'program' : 'idle'
}

interface CardProps {
  item: PlaylistItem
  slideIndex: number
  theme: PresentationTheme | undefined
  /** Only then does the card watch itself: the browser asks every watcher at every frame. */
  itemOnScreen: boolean
}

function SlideCard({ item, slideIndex, theme, itemOnScreen }: CardProps) {
  const t = useT()
  const ref = { itemId: item.id, slideIndex }
  // An index without a slide gives null, and the label then falls back to the plain slide number.
  const slide = item.slides[slideIndex] ?? null
  // `ref` is a new object at each render, but the selector returns a string, so an unchanged tally
  // causes no redraw.
  const tally = useShow(({ state }) => tallyOf(state, ref))
  const card = useRef<HTMLButtonElement>(null)
  const onScreen = useOnScreen(card, itemOnScreen)
  // Runs when the tally changes, so the operator can scroll away freely in between. With 'nearest'
  // a card that is already in view does not move.
  useEffect(() => {
    if (tally === 'live' || tally === 'cue') card.current?.scrollIntoView({ block: 'nearest' })
  }, [tally])

  // A double click fires the click handler first, so the slide is cued before `takeCue` puts it on
  // air.
  return (
    <button
      ref={card}
      type="button"
      aria-label={t(slide?.label ? 'grid.slideAriaLabel' : 'grid.slideAria', {
        n: slideIndex + 1,
        label: slide?.label ?? '',
      })}
      aria-current={tally === 'live'}
      onClick={() => cue(ref)}
      onDoubleClick={takeCue}
      className={cn(
        'relative scroll-m-3 overflow-hidden rounded-field text-left outline-offset-4',
        FRAMES[tally],
      )}
    >
      <div className="aspect-video bg-projector-black">
        {onScreen && <SlideStage mode="thumbnail" slide={slide} theme={theme} itemType={item.type} />}
      </div>
      <div className="flex h-7 items-center gap-2 px-2 text-caption">
        <span className="text-ink-4 tabular-nums">{slideIndex + 1}</span>
        <span className="flex-1 truncate text-ink-2">{slide?.label}</span>
        {tally === 'live' && (
          <Badge tone="live" dot="pulse">
            {t('live.live')}
          </Badge>
        )}
        {tally === 'cue' && <Badge tone="cue">{t('live.preview')}</Badge>}
      </div>
    </button>
  )
}

/**
 * The browser skips layout and painting of a section that is far from view and assumes a height of
 * 600px until it has a real one to remember. Its cards stay mounted, so their scroll effects still
 * run.
 */
function ItemSlides({ item, theme }: Pick<CardProps, 'item' | 'theme'>) {
  const t = useT()
  const section = useRef<HTMLElement>(null)
  const onScreen = useOnScreen(section)
  return (
    <section
      ref={section}
      aria-label={item.title}
      className="[contain-intrinsic-size:auto_600px] [content-visibility:auto]"
    >
      <header className="flex items-center gap-3 border-b px-3 py-2">
        {isServiceItemType(item.type) && <TypeTile type={item.type} />}
        <div className="min-w-0">
          <h3 className="truncate font-display text-title font-semibold">{item.title}</h3>
          <p className="text-caption text-ink-3">{t('service.slides', { count: item.slides.length })}</p>
        </div>
      </header>
      <div className="grid grid-cols-[repeat(auto-fill,minmax(220px,1fr))] gap-3 p-3">
        {item.slides.map((slide, index) => (
          <SlideCard
            key={`${index}:${slide.id}`}
            item={item}
            slideIndex={index}
            theme={theme}
            itemOnScreen={onScreen}
          />
        ))}
      </div>
    </section>
  )
}

/**
 * With `memo` the list is drawn again only for a new library or playlist object. `publish` keeps
 * the old playlist when the new one is equal.
 */
export const SlideList = memo(function SlideList({
  library,
  playlist,
}: {
  library: Library
  playlist: PlaylistItem[]
}) {
  // The standby item is left out of the list, as it is when `takeOrStart` looks for the first
  // slide. References use the item's id, so the filter shifts no index.
  return playlist
    .filter((item) => !item.standby)
    .map((item) => (
      <ItemSlides
        key={item.id}
        item={item}
        theme={themeForItem(item, library.themes, library.activeThemeId)}
      />
    ))
})
