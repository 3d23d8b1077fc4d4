/*
 * Draws the verses of one passage as rows to preview, pick, drag or put on air. A row is known by
 * its position in the passage, written as a string wherever picks are concerned. Rows are
 * memoized, so one whose props stay the same is not redrawn with the list. The picks themselves
 * belong to the caller.
 */
import { type KeyboardEvent, memo, type MouseEvent, useDeferredValue } from 'react'
import { useT } from '../../i18n.tsx'
import { getState } from '../../store/state.ts'
import { handleNavKeys } from '../../utils/input/list-keys.ts'
import type { MultiSelect } from '../../utils/input/multi-select.ts'
import { osisVerseRef, verseLabel } from '../../utils/library/passages.ts'
import type { BiblesInUse, PassageResult } from './look-up.ts'
import { dragReference, previewedReference } from './passage-actions.ts'
import { FIRST_ROWS, VerseRow } from './verse-row.tsx'

interface PassageVerseProps {
  bibles: BiblesInUse
  passage: PassageResult
  position: number
  picked: boolean
  onPick: MultiSelect['click']
}

const PassageVerse = memo(function PassageVerse({
  bibles,
  passage,
  position,
  picked,
  onPick,
}: PassageVerseProps) {
  const verse = passage.verses[position]
  if (!verse) return null
  const second = passage.secondaryVerses?.[position]
  // Also true for the first row, as there is no verse at position -1. Verses 3:35, 3:36 and 4:1
  // are numbered "3:35", "36" and "4:1".
  const opensChapter = passage.verses[position - 1]?.chapter !== verse.chapter

  function pick(event: MouseEvent): boolean {
    const previewed = previewedReference(getState())
    // The state is read at the click, so this needs no subscription. For a verse named twice this
    // finds the first of its positions, and -1 is passed on as null.
    const current = passage.verses.findIndex((other) => verseLabel(other) === previewed)
    return onPick(String(position), event, current < 0 ? null : String(current))
  }

  return (
    <VerseRow
      label={verseLabel(verse)}
      getPassage={() => passage}
      position={position}
      picked={picked}
      onPick={pick}
      onDragStart={(event) =>
        dragReference(event, bibles, osisVerseRef(bibles.primary, passage.bookIndex, verse))
      }
    >
      <span className="min-w-6 shrink-0 text-right text-2xs font-semibold text-ink-3 tabular-nums">
        {opensChapter ? `${verse.chapter}:${verse.verse}` : verse.verse}
      </span>
      <span className="flex min-w-0 flex-1 flex-col gap-0.5 text-start wrap-break-word">
        <span dir="auto" className="text-ink-2">
          {verse.text.trim()}
        </span>
        {second && (
          <span dir="auto" className="text-caption text-ink-3 italic">
            {second.text.trim()}
          </span>
        )}
      </span>
    </VerseRow>
  )
})

interface VerseListProps {
  bibles: BiblesInUse
  passage: PassageResult
  /** Of positions: a passage may name a verse twice. */
  picks: MultiSelect
}

export function VerseList({ bibles, passage, picks }: VerseListProps) {
  const t = useT()
  // False in the first render and true in a deferred one right after it, so 16 rows appear before
  // the rest are drawn. An undefined end then makes slice take them all.
  const whole = useDeferredValue(true, false)

  function onKeyDown(event: KeyboardEvent) {
    handleNavKeys(event)
    // Escape is used up here only while something is picked. With no picks, or with Shift held, it
    // travels on to the handlers further out.
    if (event.key !== 'Escape' || event.shiftKey || picks.ids.length === 0) return
    event.preventDefault()
    event.stopPropagation()
    picks.clear()
  }

  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- the keys come from its buttons
    <ol
      aria-label={t('libraryDrawer.bible.versesLabel', { reference: passage.reference })}
      onKeyDown={onKeyDown}
      className="flex flex-col gap-0.5 px-1.5"
    >
      {passage.verses.slice(0, whole ? undefined : FIRST_ROWS).map((_, position) => (
        <PassageVerse
          key={position}
          bibles={bibles}
          passage={passage}
          position={position}
          picked={picks.has(String(position))}
          onPick={picks.click}
        />
      ))}
    </ol>
  )
}
