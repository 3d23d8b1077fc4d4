/*
 * Draws the three steps to a verse: the books, the chapter numbers of a book and the verses of a
 * chapter. Taps change the store of `bible.ts`, and the new state decides which step is drawn
 * next. Chapters and verses are counted from 0 in the store and shown from 1.
 */
import { useLayoutEffect, useRef } from 'react'
import type { RemoteBook } from '#core/remote/library.ts'
import { Icon } from '../icon.tsx'
import { scrollToShow } from '../reveal.ts'
import { L } from '../texts.ts'
import { loadChapter, pickBook, showList, useBible } from './bible.ts'
import { afterTap } from './verse-selection.ts'

/** Of a Bible with any other number of books, nothing tells where its New Testament begins. */
const COMMON_CANON = { books: 66, oldTestament: 39 }

function BookGrid({ heading, books }: { heading?: string; books: RemoteBook[] }) {
  return (
    <section aria-label={heading}>
      {heading && <h3 className="eyebrow">{heading}</h3>}
      <div className="books">
        {books.map((book) => (
          <button key={book.idx} className="key cut" title={book.name} onClick={() => pickBook(book)}>
            {book.name}
          </button>
        ))}
      </div>
    </section>
  )
}

export function Books() {
  const books = useBible((state) => state.books)
  // While the books are loading, the empty list ends up here too and draws an empty grid. With 66
  // books, indexes 0 to 38 go under the first heading and 39 to 65 under the second, which relies
  // on the order of the list.
  if (books.length !== COMMON_CANON.books) return <BookGrid books={books} />
  return (
    <>
      <BookGrid heading={L.oldTestament} books={books.slice(0, COMMON_CANON.oldTestament)} />
      <BookGrid heading={L.newTestament} books={books.slice(COMMON_CANON.oldTestament)} />
    </>
  )
}

/** `back` is the book whose chapters the button returns to; without one it returns to the books. */
function Heading({ title, back }: { title: string; back: RemoteBook | null }) {
  return (
    <header className="crumbs">
      <button className="button" aria-label={back?.name} onClick={() => showList(back)}>
        <Icon name="chevronLeft" size={16} />
        {!back && <span>{L.books}</span>}
      </button>
      <h2 className="cut">{title}</h2>
    </header>
  )
}

/**
 * For a book of 3 chapters the buttons read 1 to 3 and pass 0 to 2 to `loadChapter`.
 */
export function Chapters({ book }: { book: RemoteBook }) {
  return (
    <>
      <Heading title={book.name} back={null} />
      <div className="chapters">
        {Array.from({ length: book.chapters }, (_, chapter) => (
          <button key={chapter} className="key" onClick={() => void loadChapter(book, chapter)}>
            {chapter + 1}
          </button>
        ))}
      </div>
    </>
  )
}

function VerseList({ verses }: { verses: string[] }) {
  const selection = useBible((state) => state.selection)
  const list = useRef<HTMLDivElement>(null)
  // Runs only on mount, so later taps do not move the list. `loadChapter` sets the verses and the
  // selection together, so the buttons of a typed reference are already pressed by now. Of a
  // range, `querySelector` finds the first verse; with nothing selected it finds null and nothing
  // scrolls.
  useLayoutEffect(() => scrollToShow(list.current?.querySelector('[aria-pressed="true"]'), 'middle'), [])
  // An empty text draws no button but still takes up its index, so the verses after it keep their
  // right numbers.
  return (
    <div ref={list} className="verses">
      {verses.map(
        (text, verse) =>
          text && (
            <button
              key={verse}
              aria-pressed={selection !== null && verse >= selection.from && verse <= selection.to}
              onClick={() => useBible.setState({ selection: afterTap(selection, verse) })}
            >
              <b>{verse + 1}</b>
              <span dir="auto">{text}</span>
            </button>
          ),
      )}
    </div>
  )
}

/**
 * `pickBook` skips the chapter list of a book with a single chapter, so the way back skips it as
 * well and leads to the books.
 */
export function Verses({ book, chapter }: { book: RemoteBook; chapter: number }) {
  const verses = useBible((state) => state.verses)
  return (
    <>
      <Heading title={`${book.name} ${chapter + 1}`} back={book.chapters > 1 ? book : null} />
      <p className="hint">{L.versesHint}</p>
      {Array.isArray(verses) ? (
        <VerseList verses={verses} />
      ) : (
        <p className="empty">{verses === 'failed' ? L.chapterFailed : L.loading}</p>
      )}
    </>
  )
}
