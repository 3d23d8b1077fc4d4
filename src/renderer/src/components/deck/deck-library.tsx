/*
 * Shows the decks of the library as a searchable grid, with actions to create a deck or import a
 * PDF. The typed query is deferred, then filters the decks, and the grid element is memoised on
 * the result. A keystroke can therefore update the search field at once, while the cards follow
 * when the filtered list changes.
 */
import { useDeferredValue, useEffect, useMemo, useState } from 'react'
import type { SlideDeck } from '#core/decks/deck.ts'
import { useT } from '../../i18n.tsx'
import { openDeckEditor, openPdfImport } from '../../store/panels.ts'
import { useStore } from '../../store/state.ts'
import { EmptyState, IconButton, LazyPane, SkeletonGrid } from '../../ui/index.ts'
import { handleNavKeys } from '../../utils/input/list-keys.ts'
import { HeaderAction } from '../library/header-action.tsx'
import { LibraryHeader, LibraryHint } from '../library/library-header.tsx'
import { ListSearch } from '../library/list-search.tsx'
import { useActiveTheme } from '../themes/use-active-theme.ts'
import { DeckCard } from './deck-card.tsx'
import { prepareSearch, searchDecks } from './deck-search.ts'

/**
 * Wrapped so that the click event is not passed on as an argument; null asks for a new deck.
 */
const createDeck = () => openDeckEditor(null)
const importPdf = () => openPdfImport()

/**
 * Reads the preview, service items and aspect ratio from the store itself, so it still updates for
 * them while DeckLibrary hands it the same memoised element.
 */
function DeckGrid({ decks }: { decks: readonly SlideDeck[] }) {
  const t = useT()
  const theme = useActiveTheme()
  const aspect = useStore((state) => state.outputAspectRatio)
  const serviceItems = useStore((state) => state.serviceItems)
  // Gives false when something other than a deck is previewed, which equals no deck id.
  const previewedId = useStore(({ previewItem }) => previewItem?.type === 'deck' && previewItem.deckId)
  // Items of other types add false to the set, which is harmless because the lookup is by deck id.
  const inService = new Set(serviceItems.map(({ type, deckId }) => type === 'deck' && deckId))
  return (
    <LazyPane onKeyDown={handleNavKeys}>
      <ul
        data-nav-grid
        aria-label={t('decks.listLabel')}
        className="grid grid-cols-[repeat(auto-fill,minmax(170px,1fr))] gap-3 px-3 pt-1 pb-3"
      >
        {decks.map((deck) => (
          <DeckCard
            key={deck.id}
            deck={deck}
            aspect={aspect}
            theme={theme}
            inService={inService.has(deck.id)}
            previewed={deck.id === previewedId}
          />
        ))}
      </ul>
    </LazyPane>
  )
}

export function DeckLibrary() {
  const t = useT()
  const decks = useStore((state) => state.decks)
  const isLoading = useStore((state) => state.isLoading)
  const [query, setQuery] = useState('')
  const searched = useDeferredValue(query)
  // While the deferred query lags behind, both inputs are unchanged and the previous list is
  // returned as it is.
  const shown = useMemo(() => searchDecks(decks, searched), [decks, searched])
  // An identical element lets React skip the whole grid when a keystroke has changed nothing but
  // the query.
  const grid = useMemo(() => <DeckGrid decks={shown} />, [shown])
  // The returned stop function becomes the effect's cleanup, so a new deck list or an unmount ends
  // the idle work on the old one.
  useEffect(() => prepareSearch(decks), [decks])

  // Loading is tested before the empty list, so that decks still on their way do not appear as an
  // empty library.
  return (
    <>
      <LibraryHeader
        tab="decks"
        actions={
          <>
            <IconButton icon="filePdf" size="iconSm" label={t('decks.importPdf')} onClick={importPdf} />
            <HeaderAction onClick={createDeck}>{t('decks.new')}</HeaderAction>
          </>
        }
      />
      <div className="shrink-0 px-3 py-2">
        <ListSearch value={query} onValueChange={setQuery} label={t('decks.searchPlaceholder')} />
      </div>
      {isLoading ? (
        <SkeletonGrid count={4} className="overflow-hidden pt-1" />
      ) : decks.length === 0 ? (
        <EmptyState
          icon="slides"
          title={t('decks.emptyTitle')}
          description={t('decks.emptyBody')}
          primary={{ label: t('decks.new'), icon: 'plus', onClick: createDeck }}
          secondary={{ label: t('decks.importPdf'), icon: 'filePdf', onClick: importPdf }}
        />
      ) : shown.length === 0 ? (
        <EmptyState variant="no-results" onClear={() => setQuery('')} />
      ) : (
        <>
          {grid}
          <LibraryHint>{t('decks.hint')}</LibraryHint>
        </>
      )}
    </>
  )
}
