/*
 * Lists the verses that a word search found, with the matched words marked, under a heading that
 * counts them. A row's passage is built from the hit's book, chapter and verse only when an action
 * asks for it, with the second Bible passed along. A menu entry hands the hit's chapter to the
 * caller to open.
 */
import { Fragment, memo, useDeferredValue } from 'react'
import type { TextHit } from '#core/bible/search.ts'
import { matchRanges, type TextQuery } from '#core/bible/text-query.ts'
import { useT } from '../../i18n.tsx'
import { handleNavKeys } from '../../utils/input/list-keys.ts'
import { osisVerseRef, passageFromRange, verseLabel } from '../../utils/library/passages.ts'
import type { ChapterPick } from './bible-picker.tsx'
import type { BiblesInUse, WordMatches } from './look-up.ts'
import { dragReference } from './passage-actions.ts'
import { FIRST_ROWS, VerseRow } from './verse-row.tsx'

function Highlighted({ text, query }: { text: string; query: TextQuery }) {
  // The slices below need ranges in rising order without overlap. For "In the beginning" and the
  // range 3 to 6 they give "In " plain, "the" marked and " beginning" plain. Where there is no
  // range before, slice starts from undefined, which means 0, so a text without matches comes out
  // whole.
  const ranges = matchRanges(text, query)
  return (
    <>
      {ranges.map(([start, end], index) => (
        <Fragment key={start}>
          {text.slice(ranges[index - 1]?.[1], start)}
          <mark className="rounded-inner bg-brand-tint font-semibold text-brand-ink">
            {text.slice(start, end)}
          </mark>
        </Fragment>
      ))}
      {text.slice(ranges.at(-1)?.[1])}
    </>
  )
}

interface Shared {
  bibles: BiblesInUse
  onOpenChapter: (pick: ChapterPick) => void
}

const Hit = memo(function Hit({
  bibles,
  hit,
  query,
  onOpenChapter,
}: Shared & { hit: TextHit; query: TextQuery }) {
  const t = useT()
  const { primary, second } = bibles
  // Chapter and verse count from 1, and passageFromRange is given each less one: 3:16 becomes
  // chapter 2, verses 15 to 15. That is a passage of one verse, hence position 0 on the row.
  const { bookIndex, chapter, verse } = hit
  const label = verseLabel(hit)
  return (
    <VerseRow
      label={label}
      getPassage={() => passageFromRange(primary, bookIndex, chapter - 1, verse - 1, verse - 1, second)}
      position={0}
      onDragStart={(event) => dragReference(event, bibles, osisVerseRef(primary, bookIndex, hit))}
      extraMenu={[
        {
          label: t('bible.openChapter'),
          icon: 'book',
          // The chapter goes out as it is, counted from 1, unlike in getPassage.
          onSelect: () => onOpenChapter({ bookIndex, chapter }),
        },
      ]}
    >
      <span className="flex min-w-0 flex-1 flex-col gap-0.5 text-start wrap-break-word">
        <span className="text-2xs font-bold text-ink">{label}</span>
        <span dir="auto" className="text-ink-2">
          <Highlighted text={hit.text.trim()} query={query} />
        </span>
      </span>
    </VerseRow>
  )
})

/**
 * The shared props are spread onto each Hit, so its memo compares them one by one and not the rest
 * object, which is new at every render.
 */
export function WordMatchList({ words, ...shared }: Shared & { words: WordMatches }) {
  const t = useT()
  const { query, hits, total } = words
  const whole = useDeferredValue(true, false)
  // The hits may be fewer than the total: with 500 found and 200 handed over, the heading names
  // both numbers.
  const heading =
    total > hits.length
      ? t('bible.textMatchesCapped', { count: total, shown: hits.length })
      : t('bible.textMatches', { count: total })

  return (
    <section aria-label={heading} className="not-first:mt-3">
      <h3 className="px-3 pb-1.5 text-caption font-semibold text-ink-3">{heading}</h3>
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- the keys come from its buttons */}
      <ul onKeyDown={handleNavKeys} className="flex flex-col gap-0.5 px-1.5">
        {hits.slice(0, whole ? undefined : FIRST_ROWS).map((hit, index) => (
          <Hit key={index} {...shared} hit={hit} query={query} />
        ))}
      </ul>
    </section>
  )
}
