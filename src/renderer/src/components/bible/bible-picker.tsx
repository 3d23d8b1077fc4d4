/*
 * Lets the operator reach a chapter in two steps inside a popover: a grid of books, then a grid of
 * that book's chapters. One piece of state holds the chosen book's position and which grid is
 * showing, so going back can return the focus to that book. Choosing a chapter reports the pair of
 * position and number to the caller and closes the popover. Closing and forgetting the book are
 * separate steps, the second put off until the next press of the button.
 */
import { type MouseEvent, useState } from 'react'
import type { BibleBookData, BibleData } from '#core/bible/bible.ts'
import { CANON } from '#core/bible/canon.ts'
import { useT } from '../../i18n.tsx'
import { Button, Icon, IconButton, Popover, usePopover } from '../../ui/index.ts'
import { isRepeatedClick } from '../../utils/input/double-click.ts'

/**
 * Positions 0 to 38 go under the first title, and those from 39 on under the second.
 */
const OT_BOOKS = 39

export interface ChapterPick {
  /** The book's position, not its name, which need not read back as a reference. */
  bookIndex: number
  /**
   * Counted from 1, so chapter 1 is entry 0 of the book's `chapters`.
   */
  chapter: number
}

/** The button that was pressed goes with its view, and would leave the focus on the page. */
const takeFocus = (button: HTMLButtonElement | null) => button?.focus()

interface BooksViewProps {
  books: readonly BibleBookData[]
  /** The book that the operator has just come back from. */
  cameFrom: number | null
  /**
   * Takes the position in the whole Bible, not the one within a titled group.
   */
  onChoose: (bookIndex: number) => void
}

/**
 * Each group is a slice, so a button adds the group's start to its offset: the first book of the
 * second group is 39 + 0 = 39. That sum is what `cameFrom` is compared with and what `onChoose`
 * receives.
 */
function BooksView({ books, cameFrom, onChoose }: BooksViewProps) {
  const t = useT()
  // The titles need the full count of books. With any other count, position 39 need not be where
  // the division falls, so the books form one group without a title.
  const groups: { title?: string; from: number; to?: number }[] =
    books.length === CANON.length
      ? [
          { title: t('biblePicker.oldTestament'), from: 0, to: OT_BOOKS },
          { title: t('biblePicker.newTestament'), from: OT_BOOKS },
        ]
      : [{ from: 0 }]
  return (
    <div className="flex max-h-[60vh] flex-col gap-3 scroll-py-3 overflow-y-auto p-3">
      {groups.map(({ title, from, to }) => (
        <section key={from}>
          {title && <h3 className="mb-1.5 px-2 eyebrow">{title}</h3>}
          <div className="grid grid-cols-4 gap-0.5">
            {books.slice(from, to).map(({ name }, offset) => (
              <Button
                key={from + offset}
                ref={from + offset === cameFrom ? takeFocus : undefined}
                variant="ghost"
                title={name}
                className="h-7 justify-start px-2 font-medium text-ink-2"
                onClick={() => onChoose(from + offset)}
              >
                <span className="truncate">{name}</span>
              </Button>
            ))}
          </div>
        </section>
      ))}
    </div>
  )
}

interface ChaptersViewProps {
  book: BibleBookData
  onBack: () => void
  onChoose: (chapter: number) => void
}

/**
 * A chapter with no verse text is disabled instead of left out, so that the numbers on the buttons
 * keep matching the positions: entry 2 is always chapter 3. The back button takes the focus when
 * this view appears, since the pressed book button is gone.
 */
function ChaptersView({ book, onBack, onChoose }: ChaptersViewProps) {
  const t = useT()
  // The second half of a double click on a book lands on whichever chapter has taken its place.
  const choose = (chapter: number) => (event: MouseEvent) => !isRepeatedClick(event) && onChoose(chapter)
  return (
    <>
      <div className="flex h-11 items-center gap-2 border-b pr-3 pl-2">
        <IconButton
          ref={takeFocus}
          icon="chevronLeft"
          size="iconSm"
          label={t('biblePicker.back')}
          onClick={onBack}
        />
        <h3 className="truncate font-display text-title font-semibold text-ink">{book.name}</h3>
        <span className="ml-auto shrink-0 text-caption text-ink-3">
          {t('biblePicker.chapters', { count: book.chapters.length })}
        </span>
      </div>
      <div className="grid max-h-[50vh] grid-cols-10 gap-1 scroll-py-3 overflow-y-auto p-3">
        {book.chapters.map((verses, index) => (
          <Button
            key={index}
            variant="subtle"
            size="sm"
            disabled={!verses.some(Boolean)}
            className="px-0 tabular-nums"
            onClick={choose(index + 1)}
          >
            {index + 1}
          </Button>
        ))}
      </div>
    </>
  )
}

interface BiblePickerProps {
  bible: BibleData | null
  onPick: (pick: ChapterPick) => void
}

/** Reaches a chapter without typing. Key it by the Bible: the chosen book is a position. */
export function BiblePicker({ bible, onPick }: BiblePickerProps) {
  const t = useT()
  const popover = usePopover()
  // Null means no book yet. With `chapters` false the book is still remembered, but only to
  // receive the focus in the grid of books.
  const [view, setView] = useState<{ bookIndex: number; chapters: boolean } | null>(null)
  // The book is forgotten at the next opening, so that the popover does not change while it fades.
  const [dismissed, setDismissed] = useState(false)
  // Undefined when the books are to be shown, and also when the Bible has no book at that
  // position; both fall back to the grid of books.
  const book = view?.chapters ? bible?.books[view.bookIndex] : undefined

  function toggle() {
    // Clearing the view here, before the popover opens, makes it start at the books after a
    // dismissal.
    if (dismissed) setView(null)
    setDismissed(false)
    popover.toggle()
  }
  // Leaves `view` alone, so the chapters stay in place while the popover goes away.
  function dismiss() {
    setDismissed(true)
    popover.close()
  }

  return (
    <>
      <Button
        ref={popover.anchorRef}
        variant="outline"
        size="sm"
        expanded={popover.open}
        disabled={!bible?.books.length}
        onClick={toggle}
      >
        <Icon name="book" size={14} />
        {t('biblePicker.button')}
      </Button>
      <Popover
        {...popover.props}
        onClose={dismiss}
        align="start"
        label={t('biblePicker.title')}
        className="w-[min(640px,90vw)]"
      >
        {view && book ? (
          <ChaptersView
            book={book}
            onBack={() => setView({ ...view, chapters: false })}
            onChoose={(chapter) => {
              // The chapter is reported first, while `view` still holds the book it belongs to.
              onPick({ bookIndex: view.bookIndex, chapter })
              dismiss()
            }}
          />
        ) : (
          <BooksView
            books={bible?.books ?? []}
            cameFrom={view?.bookIndex ?? null}
            onChoose={(bookIndex) => setView({ bookIndex, chapters: true })}
          />
        )}
      </Popover>
    </>
  )
}
