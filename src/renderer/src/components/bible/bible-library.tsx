/*
 * Lays out the Bible tab and connects its parts. The list and the stored selection give the
 * metadata of the Bibles in use, the load hook turns their ids into text, and the search hook
 * looks up what is typed or picked in them. Its answer goes to the results, or to a notice when
 * there is nothing to show. A chapter can be opened from the picker or from a word match, and both
 * ways end in the same function.
 */
import { useEffect, useMemo, useRef } from 'react'
import { useStore } from '../../store/state.ts'
import { PanelBody } from '../../ui/index.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'
import { BibleHeader } from './bible-header.tsx'
import { readBibleList, useBibleList } from './bible-list.ts'
import { BiblePicker, type ChapterPick } from './bible-picker.tsx'
import { BibleSelects } from './bible-selects.tsx'
import { Notice } from './notice.tsx'
import { Results } from './results.tsx'
import { SearchField, type SearchFieldHandle } from './search-field.tsx'
import { useBibleSearch } from './use-bible-search.ts'
import { useIdleVerseIndex, useLoadedBible } from './use-loaded-bible.ts'

export function BibleLibrary() {
  // Null holds the first read back until the store has loaded; after that, each new version reads
  // the list again.
  const listVersion = useStore((state) => (state.isLoading ? null : state.bibleListVersion))
  useEffect(() => {
    if (listVersion !== null) void readBibleList()
  }, [listVersion])

  const list = useBibleList((state) => state.bibles) ?? []
  const selection = useStore((state) => state.bibleSelection)
  // A selected id counts only when the list holds it. Until then the metadata is undefined, and no
  // id goes to the load hook.
  const primaryMeta = list.find(({ id }) => id === selection.primary)
  const secondMeta = list.find(({ id }) => id === selection.secondary)
  const { bible: primary, loading } = useLoadedBible(primaryMeta?.id, 'Failed to load the Bible:')
  const { bible: second } = useLoadedBible(secondMeta?.id, 'Failed to load the second Bible:')
  // The pair keeps its identity until one of the Bibles changes. Without a primary there is no
  // pair, even if the second has loaded.
  const bibles = useMemo(() => primary && { primary, second }, [primary, second])
  useIdleVerseIndex(primary)

  const { passage, words, error, ...search } = useBibleSearch(bibles)
  const field = useRef<SearchFieldHandle>(null)
  const root = useRef<HTMLDivElement>(null)
  // The search hook returns the chapter's label, which the field then shows as if it had been
  // typed. Without a label the field stays as it is.
  function openChapter(pick: ChapterPick) {
    const label = search.openChapter(pick)
    if (label) field.current?.show(label)
  }
  // The row that had the focus goes. Left on the page, the focus would turn the next Enter into Take.
  const openHitChapter = useLatest((pick: ChapterPick) => {
    openChapter(pick)
    // The wait of one frame lets the new results replace the old ones before the first `data-nav`
    // element is sought.
    requestAnimationFrame(() => root.current?.querySelector<HTMLElement>('[data-nav]')?.focus())
  })

  return (
    <div ref={root} className="flex h-full min-h-0 flex-col">
      <BibleHeader primary={primaryMeta} second={secondMeta} />
      <div className="flex shrink-0 flex-col gap-2 px-3 pt-2 pb-1.5">
        <div className="flex gap-2">
          <BiblePicker key={selection.primary} bible={primary} onPick={openChapter} />
          <SearchField
            ref={field}
            disabled={list.length === 0}
            onKey={search.keyTyped}
            onPause={search.typingPaused}
            onSubmit={search.submit}
          />
        </div>
        {primaryMeta && (
          <BibleSelects
            bibles={list}
            primary={primaryMeta.id}
            secondary={secondMeta?.id ?? null}
            state={loading ? 'loading' : primary ? 'loaded' : 'failed'}
          />
        )}
      </div>
      {bibles && (passage || words) ? (
        <Results
          key={search.serial}
          bibles={bibles}
          passage={passage}
          words={words}
          onOpenChapter={openHitChapter}
        />
      ) : (
        <PanelBody>
          <Notice loading={loading} error={error} />
        </PanelBody>
      )}
    </div>
  )
}
