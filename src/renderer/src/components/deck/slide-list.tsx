/*
 * Draws the deck editor's column of slides: a header that adds one, and a listbox with a numbered
 * thumbnail, a menu and arrow keys for each slide. Rows keep no selection of their own; activeId
 * decides which one is active, and changes leave as editor actions. What a row asks for goes
 * through the list's act, which dispatches and a frame later focuses the active row, while the add
 * button dispatches directly and leaves the focus alone. Pictures are drawn only for rows near the
 * view.
 */
import { type KeyboardEvent, memo, useDeferredValue, useEffect, useMemo, useRef } from 'react'
import type { DeckSlide } from '#core/decks/deck.ts'
import { DECK_LIMITS } from '#core/limits.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { useT } from '../../i18n.tsx'
import {
  cn,
  DropdownMenu,
  type DropdownMenuEntry,
  IconButton,
  LazyPane,
  MENU_SEPARATOR,
  PanelHeader,
  useContextMenu,
  useNearView,
} from '../../ui/index.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'
import { Thumbnail } from '../slides/thumbnail.tsx'
import { newSlide } from './defaults.ts'
import type { Dispatch, EditorAction } from './editor-action.ts'
import { projectedSlide } from './projected.ts'

type Theme = PresentationTheme | undefined

function SlidePicture({ slide, theme }: { slide: DeckSlide; theme: Theme }) {
  // The canvas follows the pointer first; this catches up between two moves.
  const settled = useDeferredValue(slide)
  // Holds the projected slide until the deferred one changes, so a render caused by a newer slide
  // still hands Thumbnail the same object.
  const drawn = useMemo(() => projectedSlide(settled), [settled])
  return <Thumbnail slide={drawn} frameKey={slide.id} theme={theme} itemType="deck" />
}

interface SlideThumbProps {
  slide: DeckSlide
  index: number
  /**
   * True on the final row. Together with index 0 it means that the deck has a single slide, which
   * is when the menu disables Delete.
   */
  last: boolean
  active: boolean
  theme: Theme
  /** The focus then goes to the active slide's row. */
  act: Dispatch
  /**
   * Takes the position to go to, not a distance. It may lie outside the list, which then ignores
   * it.
   */
  onStep: (index: number) => void
}

/**
 * memo compares props by identity, so a row is skipped only while its slide object, its place and
 * its callbacks stay the same.
 */
const SlideThumb = memo(({ slide, index, last, active, theme, act, onStep }: SlideThumbProps) => {
  const t = useT()
  const openMenu = useContextMenu()
  const row = useRef<HTMLDivElement>(null)
  // Gates the picture and the menu button alike, so a far row is just its frame, number and label.
  const near = useNearView(row)
  const { id, label } = slide
  const title = t('deckEditor.slideN', { n: index + 1 })

  // 'nearest' scrolls only as far as needed, and not at all when the row is in view. Moving the
  // active slide from index 4 to 5 leaves active true, so only index makes the effect run again.
  useEffect(() => {
    if (active) row.current?.scrollIntoView({ block: 'nearest' })
    // oxlint-disable-next-line react/exhaustive-effect-dependencies -- a moved row is followed
  }, [active, index])

  // Binds an action for later. The handler ignores whatever it is called with, so it serves the
  // menu entries and the click alike.
  const does = (action: EditorAction) => () => act(action)
  const entries = (): DropdownMenuEntry[] => [
    {
      label: t('deckEditor.moveUp'),
      icon: 'arrowUp',
      disabled: index === 0,
      onSelect: does({ type: 'moveSlide', id, delta: -1 }),
    },
    {
      label: t('deckEditor.moveDown'),
      icon: 'arrowDown',
      disabled: last,
      onSelect: does({ type: 'moveSlide', id, delta: 1 }),
    },
    { label: t('deckEditor.duplicateSlide'), icon: 'copy', onSelect: does({ type: 'duplicateSlide', id }) },
    MENU_SEPARATOR,
    {
      label: t('deckEditor.deleteSlide'),
      icon: 'trash',
      danger: true,
      disabled: index === 0 && last,
      onSelect: does({ type: 'deleteSlide', id }),
    },
  ]

  function onKeyDown(event: KeyboardEvent) {
    if (event.key !== 'ArrowUp' && event.key !== 'ArrowDown') return
    // Without this the arrow would scroll the pane as well.
    event.preventDefault()
    // Up on the third row (index 2) gives -1 and asks for index 1, the second slide. With Alt the
    // same -1 moves the slide itself.
    const delta = event.key === 'ArrowUp' ? -1 : 1
    if (event.altKey) act({ type: 'moveSlide', id, delta })
    else onStep(index + delta)
  }

  // Of the row buttons only the active one has tabIndex 0, so Tab enters the list there and the
  // arrows do the rest.
  return (
    <div
      ref={row}
      role="presentation"
      className="group relative"
      onContextMenu={(event) => openMenu(event, entries(), title)}
    >
      <button
        type="button"
        role="option"
        aria-selected={active}
        aria-label={label ? `${title}: ${label}` : title}
        tabIndex={active ? 0 : -1}
        data-autofocus={active || undefined}
        onClick={does({ type: 'selectSlide', id })}
        onKeyDown={onKeyDown}
        className={cn(
          'grid w-full grid-cols-[1.25rem_minmax(0,1fr)] gap-1 rounded-field p-1.5 pl-0.5 text-left text-2xs -outline-offset-2',
          active ? 'bg-brand-tint text-brand-ink' : 'text-ink-3 hover:bg-surface-3',
        )}
      >
        <span className="text-center font-semibold tabular-nums">{index + 1}</span>
        <span
          className={cn(
            'block aspect-video overflow-hidden rounded-inner bg-projector-black',
            active ? 'ring-2 ring-brand-1' : 'ring-1 ring-line-strong',
          )}
        >
          {near && <SlidePicture slide={slide} theme={theme} />}
        </span>
        {label && <span className="col-start-2 truncate">{label}</span>}
      </button>
      {near && (
        // Hidden rather than transparent, so that Tab does not stop at every slide.
        <div className="invisible absolute top-2 right-2 flex group-focus-within:visible group-hover:visible has-aria-expanded:visible">
          <DropdownMenu items={entries()} label={title} className="size-6 bg-raised" />
        </div>
      )}
    </div>
  )
})

interface SlideListProps {
  slides: readonly DeckSlide[]
  activeId: string
  theme: Theme
  dispatch: Dispatch
}

export function SlideList({ slides, activeId, theme, dispatch }: SlideListProps) {
  const t = useT()
  const pane = useRef<HTMLDivElement>(null)

  // The focus waits a frame for React to render the new selection; looked up at once,
  // aria-selected would still mark the old row. This also brings the focus back after a deletion,
  // when the focused button is gone.
  const act = useLatest((action: EditorAction) => {
    dispatch(action)
    requestAnimationFrame(() => pane.current?.querySelector<HTMLElement>('[aria-selected="true"]')?.focus())
  })
  // The lookup is the range check: Up on the first row asks for slides[-1] and Down on the last
  // for slides[slides.length], both undefined, so nothing is dispatched and the focus stays.
  const stepTo = useLatest((index: number) => {
    if (slides[index]) act({ type: 'selectSlide', id: slides[index].id })
  })

  return (
    <div className="flex min-h-0 flex-col border-r">
      <PanelHeader
        title={t('deckEditor.slides', { count: slides.length })}
        className="pr-1.5"
        actions={
          <IconButton
            icon="plus"
            size="iconSm"
            iconSize={16}
            label={t('deckEditor.addSlide')}
            inactive={slides.length >= DECK_LIMITS.slides}
            onClick={() => dispatch({ type: 'addSlide', slide: newSlide() })}
          />
        }
      />
      <LazyPane
        ref={pane}
        role="listbox"
        aria-label={t('deckEditor.slideList')}
        className="scroll-py-1.5 space-y-0.5 p-1.5"
      >
        {slides.map((slide, index) => (
          <SlideThumb
            key={slide.id}
            slide={slide}
            index={index}
            last={index === slides.length - 1}
            active={slide.id === activeId}
            theme={theme}
            act={act}
            onStep={stepTo}
          />
        ))}
      </LazyPane>
    </div>
  )
}
