/*
 * Draws the Bible search: pickers for the main and the second Bible, a field for a reference, and
 * below them the books, the chapters of a book or the verses of a chapter. What is shown comes
 * from the `useBible` store, and the handlers call into it or set its state. The panel itself only
 * looks after the focus of the form and the scroll position.
 */
import { type SyntheticEvent, useLayoutEffect, useRef } from 'react'
import type { BibleMeta } from '#core/bible/bible.ts'
import { MAX_REF_QUERY } from '#core/remote/library.ts'
import { Icon } from '../icon.tsx'
import { L } from '../texts.ts'
import { Books, Chapters, Verses } from './bible-views.tsx'
import { goRef, pickBible, pickSecond, useBible } from './bible.ts'

interface PickerProps {
  label: string
  bibles: BibleMeta[]
  value: BibleMeta | null
  /** The entry for no Bible at all. */
  none?: string
  /**
   * Gets the empty string when the `none` entry is picked.
   */
  onPick: (id: string) => void
}

function Picker({ label, bibles, value, none, onPick }: PickerProps) {
  return (
    <label className="picker">
      <span className="eyebrow cut">{label}</span>
      <select className="field" value={value?.id ?? ''} onChange={(event) => onPick(event.target.value)}>
        {none && <option value="">{none}</option>}
        {bibles.map(({ id, name, abbreviation }) => (
          <option key={id} value={id}>
            {abbreviation ? `${name} (${abbreviation})` : name}
          </option>
        ))}
      </select>
      <Icon name="chevronDown" size={16} />
    </label>
  )
}

function ReferenceForm() {
  const typed = useBible((state) => state.typed)
  const field = useRef<HTMLInputElement>(null)
  const go = useRef<HTMLButtonElement>(null)

  // Waits for `goRef`, and the user may have moved the focus by then; the check leaves it where it
  // was put. After a reference that was not opened, the focus stays in the field for a correction.
  async function submit(event: SyntheticEvent): Promise<void> {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault()
    // The keyboard would cover the verses. The focus stays in the form: on the page, a second Enter would be Take.
    if ((await goRef(typed)) && document.activeElement === field.current)
      go.current?.focus({ preventScroll: true })
  }

  return (
    <form className="reference" onSubmit={(event) => void submit(event)}>
      <input
        ref={field}
        className="field"
        aria-label={L.refPlaceholder}
        placeholder={L.refPlaceholder}
        maxLength={MAX_REF_QUERY}
        autoCapitalize="words"
        autoComplete="off"
        autoCorrect="off"
        enterKeyHint="go"
        value={typed}
        onChange={(event) => useBible.setState({ typed: event.target.value })}
      />
      <button ref={go} className="button primary">
        {L.refGo}
      </button>
    </form>
  )
}

export function BiblePanel() {
  const { listStatus, bibles, bible, second, book, chapter, view } = useBible()
  const scroller = useRef<HTMLDivElement>(null)
  const drawnView = useRef(view)

  // `view` changes when a book or a chapter is opened, not when a verse is tapped or a letter
  // typed, so only the former goes back to the top. It also stays the same when the verses arrive,
  // so the scroll of `VerseList` to its selected verse is not undone.
  useLayoutEffect(() => {
    if (drawnView.current !== view) scroller.current?.scrollTo(0, 0)
    drawnView.current = view
  }, [view])

  if (!bible)
    return (
      <p className="empty">
        {{ loading: L.loading, failed: L.chapterFailed, ready: L.noBibles }[listStatus]}
      </p>
    )
  // The main Bible cannot be its own second one. Comparing by identity works because `bible` was
  // taken from this same list.
  const others = bibles.filter((other) => other !== bible)
  return (
    <div ref={scroller} className="scroller bible">
      <div className="pickers">
        <Picker label={L.bible} bibles={bibles} value={bible} onPick={pickBible} />
        {others.length > 0 && (
          <Picker
            label={L.secondBible}
            bibles={others}
            value={second}
            none={L.noSecondBible}
            onPick={pickSecond}
          />
        )}
      </div>
      <ReferenceForm />
      {!book ? (
        <Books />
      ) : chapter === null ? (
        <Chapters book={book} />
      ) : (
        <Verses book={book} chapter={chapter} />
      )}
    </div>
  )
}
