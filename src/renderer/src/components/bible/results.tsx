/*
 * Shows what a search found: a card for the passage, then either its verses or the list of word
 * matches. Verses can be picked one by one, and while some are, a bar offers to preview or add
 * just those. Picks are positions in the passage, kept as strings for the selection hook and
 * turned back into numbers to cut out the chosen verses.
 */
import { useMemo, useRef } from 'react'
import { useT } from '../../i18n.tsx'
import { Button, IconButton, PanelBody } from '../../ui/index.ts'
import { useMultiSelect } from '../../utils/input/multi-select.ts'
import { type Passage, passageSubset } from '../../utils/library/passages.ts'
import { LibraryHint } from '../library/library-header.tsx'
import { SelectionBar } from '../library/selection-bar.tsx'
import type { ChapterPick } from './bible-picker.tsx'
import type { BiblesInUse, Found } from './look-up.ts'
import { addAndCueAt, previewPassage } from './passage-actions.ts'
import { PassageCard } from './passage-card.tsx'
import { VerseList } from './verse-list.tsx'
import { WordMatchList } from './word-matches.tsx'

interface ResultsProps extends Found {
  bibles: BiblesInUse
  onOpenChapter: (pick: ChapterPick) => void
}

/** Key it by the search: the picks are positions, and the next list starts at its top. */
export function Results({ bibles, passage, words, onOpenChapter }: ResultsProps) {
  const t = useT()
  const bodyRef = useRef<HTMLDivElement>(null)
  // Three verses give '0', '1' and '2'; without a passage there is nothing to pick.
  const positions = useMemo(() => passage?.verses.map((_, position) => String(position)) ?? [], [passage])
  const picks = useMultiSelect(positions)

  // Picks '0' and '2' become 0 and 2, and the action gets a passage of those verses. It is skipped
  // when there is no passage or no subset.
  function withPicked(action: (picked: Passage) => void) {
    const picked = passage && passageSubset(passage, picks.ids.map(Number))
    if (picked) action(picked)
  }
  /** The bar goes with the picks. Left on the page, the focus would turn the next Enter into Take. */
  function clearPicks() {
    // The focus must move while the bar is still there, so this comes before the clearing.
    // `preventScroll` keeps the list where the operator left it.
    bodyRef.current?.querySelector<HTMLElement>('[data-nav][aria-pressed]')?.focus({ preventScroll: true })
    picks.clear()
  }

  return (
    <>
      {picks.ids.length > 0 && (
        <SelectionBar count={picks.ids.length} onClear={clearPicks}>
          <IconButton
            icon="eye"
            size="iconSm"
            label={t('libraryDrawer.bible.previewPassage')}
            onClick={() => withPicked(previewPassage)}
          />
          <Button
            size="sm"
            className="h-7 px-2 text-caption"
            onClick={() => {
              // The picks are read here, so clearing them has to come second. The action gets no
              // position, so the first picked verse is the one to cue.
              withPicked(addAndCueAt)
              clearPicks()
            }}
          >
            {t('libraryDrawer.bible.addSelected', { count: picks.ids.length })}
          </Button>
        </SelectionBar>
      )}
      <PanelBody ref={bodyRef} className="py-1.5">
        {passage && <PassageCard bibles={bibles} passage={passage} />}
        {passage && !words && <VerseList bibles={bibles} passage={passage} picks={picks} />}
        {words && <WordMatchList bibles={bibles} words={words} onOpenChapter={onOpenChapter} />}
      </PanelBody>
      <LibraryHint>{t('libraryDrawer.bible.hint')}</LibraryHint>
    </>
  )
}
