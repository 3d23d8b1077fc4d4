/*
 * Lists the slides of a song as rows that can be worked with the mouse or the arrow keys. Only the
 * current row is a Tab stop, and key presses bubble from it to the list. The list changes nothing
 * itself: it asks the parent to activate a neighbour or, with Alt held, to move the current slide.
 * Once the parent passes a new `active`, an effect brings focus and scroll position to that row.
 */
import { type KeyboardEvent, memo, useEffect, useRef } from 'react'
import type { Slide } from '#core/slide.ts'
import { isSung } from '#core/songs/text.ts'
import { useT } from '../../i18n.tsx'
import { cn, Icon } from '../../ui/index.ts'

interface SlideRowsProps {
  slides: readonly Slide[]
  active: number
  /** Must keep its identity: the rows are memoised. */
  onActivate: (index: number) => void
  /**
   * Called at the ends of the list too, so the receiver must check that there is a neighbour to
   * swap with.
   */
  onMove: (step: 1 | -1) => void
}

export function SlideRows({ slides, active, onActivate, onMove }: SlideRowsProps) {
  const t = useT()
  const listRef = useRef<HTMLOListElement>(null)

  useEffect(() => {
    // Counts on each slide being exactly one direct child of the list, in the order of `slides`.
    const row = listRef.current?.children[active]?.querySelector('button')
    // Takes the focus only if it is already in the list, so that a change of slide from elsewhere
    // does not pull it out of another field. Scrolling is left to the next line, which moves no
    // further than needed.
    if (listRef.current?.contains(document.activeElement)) row?.focus({ preventScroll: true })
    row?.scrollIntoView({ block: 'nearest' })
  }, [active])

  function onKeyDown(event: KeyboardEvent) {
    if (event.key !== 'ArrowUp' && event.key !== 'ArrowDown') return
    // Otherwise the browser would scroll the list as well.
    event.preventDefault()
    // On the first row ArrowUp looks at index -1, finds no slide and activates nothing.
    const step = event.key === 'ArrowUp' ? -1 : 1
    if (event.altKey) onMove(step)
    else if (slides[active + step]) onActivate(active + step)
  }

  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- the keys come from its rows
    <ol
      ref={listRef}
      aria-label={t('songEditor.slides')}
      onKeyDown={onKeyDown}
      className="flex min-h-0 flex-1 flex-col gap-0.5 overflow-y-auto"
    >
      {slides.map((slide, index) => (
        <SlideRow
          key={slide.id}
          slide={slide}
          index={index}
          current={index === active}
          onActivate={onActivate}
        />
      ))}
    </ol>
  )
}

interface SlideRowProps extends Pick<SlideRowsProps, 'onActivate'> {
  slide: Slide
  index: number
  current: boolean
}

/**
 * Takes `current` rather than the active index, so that a new selection changes the props of two
 * rows only: the old one and the new one.
 */
const SlideRow = memo(function SlideRow({ slide, index, current, onActivate }: SlideRowProps) {
  const t = useT()
  // Leading lines that `isSung` rejects are skipped. If no line passes, the row shows the text for
  // an empty slide in italics.
  const firstLine = slide.lines.find(isSung)
  return (
    <li>
      <button
        type="button"
        aria-current={current || undefined}
        tabIndex={current ? 0 : -1}
        onClick={() => onActivate(index)}
        className={cn(
          'flex h-10.5 w-full items-center gap-2 rounded-field px-2 text-left -outline-offset-2',
          current ? 'bg-brand-tint' : 'hover:bg-surface-3',
        )}
      >
        <span className="min-w-4 text-right text-2xs font-semibold text-ink-3 tabular-nums">{index + 1}</span>
        <span className="flex min-w-0 flex-1 flex-col">
          <span className={cn('truncate font-semibold', current && 'text-brand-ink')}>
            {slide.label || t('song.slideN', { n: index + 1 })}
          </span>
          <span className={cn('truncate text-2xs text-ink-3', !firstLine && 'italic')}>
            {firstLine ?? t('songEditor.emptySlide')}
          </span>
        </span>
        {slide.notes?.trim() && (
          <span role="img" aria-label={t('songEditor.hasNotes')} className="text-ink-3">
            <Icon name="stage" size={14} />
          </span>
        )}
      </button>
    </li>
  )
})
