/*
 * Shows the themes as a searchable grid, with the editor beside it while the store says it is
 * open. The outer component owns the query and the focus memory, while the grid reads the themes,
 * the running order and the edited id from the store and works out each card's props. Opening and
 * closing go through the store, so a card and the editor need not know each other. All widths are
 * measured on the container and not on the window.
 */
import { lazy, memo, Suspense, useDeferredValue, useId, useMemo, useRef, useState } from 'react'
import { fold } from '#core/fold.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { cn, EmptyState, Icon, LazyPane, SkeletonGrid } from '../../ui/index.ts'
import { onceOnClick } from '../../utils/input/double-click.ts'
import { handleNavKeys } from '../../utils/input/list-keys.ts'
import { HeaderAction } from '../library/header-action.tsx'
import { ListSearch } from '../library/list-search.tsx'
import { fontLabel } from './font-choices.ts'
import { createTheme } from './theme-actions.ts'
import { ThemeCard } from './theme-card.tsx'
import { useFocusMemory } from './use-focus-memory.ts'
import { useSampleSlide } from './use-sample-slide.ts'

/**
 * The editor's code is loaded when it is first drawn. `lazy` needs it to be the module's default
 * export.
 */
const ThemeEditor = lazy(() => import('./theme-editor.tsx'))

/**
 * Shared by the editor and its loading placeholder. If the two differed, the grid would change
 * width once the editor arrived.
 */
const EDITOR_WIDTH =
  'w-full shrink-0 @min-[760px]/themes:w-110 @min-[760px]/themes:border-l @min-[1200px]/themes:w-130'
const COLUMNS = 'grid-cols-[repeat(auto-fill,minmax(260px,1fr))]'
/** Beside the editor the cards shrink before a column is dropped. */
const NARROW_COLUMNS = 'grid-cols-[repeat(auto-fill,minmax(220px,1fr))]'

/**
 * `current` is true while the editor is open on a theme without an id, and marks this card as the
 * one being edited.
 */
function NewThemeCard({ current }: { current: boolean }) {
  const t = useT()
  return (
    <li>
      <button
        type="button"
        aria-current={current || undefined}
        onClick={onceOnClick(createTheme)}
        className={cn(
          'flex size-full min-h-50 flex-col items-center justify-center gap-1 rounded-field border border-dashed transition',
          current
            ? 'border-brand-1 bg-brand-tint text-brand-ink'
            : 'border-line-strong text-ink-2 hover:bg-surface-2',
        )}
      >
        <Icon name="plus" size={20} />
        <span className="font-semibold">{t('themes.new')}</span>
        <span className="text-2xs text-ink-3">{t('themes.newCardHint')}</span>
      </button>
    </li>
  )
}

interface ThemeGridProps {
  query: string
  headingId: string
  onQuery: (query: string) => void
}

/**
 * `memo` works together with the deferred query. While typing, the first render still passes the
 * old query and can skip the grid, and the filtering follows at a lower priority.
 */
const ThemeGrid = memo(({ query, headingId, onQuery }: ThemeGridProps) => {
  const t = useT()
  const themes = useStore((state) => state.presentationThemes)
  const activeId = useStore((state) => state.activeThemeId)
  const isLoading = useStore((state) => state.isLoading)
  const aspect = useStore((state) => state.outputAspectRatio)
  const items = useStore((state) => state.serviceItems)
  // Three cases in one value: false when the editor is closed, null for a new theme, and otherwise
  // the id of the edited one. The comparisons below are strict, because false and null mean
  // different things.
  const editedId = useStore((state) => state.themeEditorOpen && state.themeEditorId)
  const sample = useSampleSlide()
  // Items without a theme are grouped under undefined and count for no card. With items using A, A
  // and none, card A gets 2 and the others 0.
  const users = useMemo(() => Map.groupBy(items, ({ themeId }) => themeId), [items])
  const wanted = fold(query.trim())
  // Matches the name or the font label, the same label that the card shows. An empty `wanted` lets
  // each theme through, and it also keeps the card for a new theme in the grid.
  const shown = themes.filter(
    ({ name, fontFamily }) =>
      !wanted || [name, fontLabel(fontFamily, t)].some((text) => fold(text).includes(wanted)),
  )

  // The order of these returns matters. Until loading ends, an empty list does not mean an empty
  // library, and with no themes at all `shown` is empty too, which would offer to clear a search
  // that is not the cause.
  if (isLoading) return <SkeletonGrid count={6} aspect={aspect} className={COLUMNS} />
  if (themes.length === 0) {
    return (
      <EmptyState
        icon="palette"
        title={t('themes.emptyTitle')}
        description={t('themes.emptyBody')}
        primary={{ label: t('themes.new'), icon: 'plus', onClick: createTheme }}
      />
    )
  }
  if (shown.length === 0) return <EmptyState variant="no-results" onClear={() => onQuery('')} />
  return (
    <ul
      data-nav-grid
      aria-labelledby={headingId}
      className={cn('grid gap-3 p-3', editedId === false ? COLUMNS : NARROW_COLUMNS)}
    >
      {shown.map((theme) => (
        <ThemeCard
          key={theme.id}
          theme={theme}
          active={theme.id === activeId}
          editing={theme.id === editedId}
          used={users.get(theme.id)?.length ?? 0}
          sample={sample}
          aspect={aspect}
        />
      ))}
      {!wanted && <NewThemeCard current={editedId === null} />}
    </ul>
  )
})

/** The Themes view: every theme as a card, and the editor beside them. */
export const ThemeLibrary = memo(() => {
  const t = useT()
  const headingId = useId()
  const gridSide = useRef<HTMLDivElement>(null)
  // Null while loading, so the header leaves the count out instead of showing 0 for a moment.
  const count = useStore((state) => (state.isLoading ? null : state.presentationThemes.length))
  const editorOpen = useStore((state) => state.themeEditorOpen)
  const editedId = useStore((state) => state.themeEditorId)
  const [query, setQuery] = useState('')
  // Called here because this component stays mounted while the editor comes and goes, and so can
  // remember across a closing.
  useFocusMemory(gridSide, editorOpen, editedId)

  // In a narrow container the grid is hidden by style and not unmounted. Its elements stay in the
  // document, so the focus can return to the one that opened the editor.
  return (
    <div className="@container/themes flex min-h-0 flex-1 bg-surface">
      <div
        ref={gridSide}
        className={cn('flex min-w-0 flex-1 flex-col', editorOpen && '@max-[760px]/themes:hidden')}
      >
        <header className="@container/header flex shrink-0 flex-col gap-1.5 border-b px-3 py-2">
          <div className="flex items-center gap-2">
            <div className="mr-auto flex shrink-0 items-baseline gap-2 pr-2">
              <h1 id={headingId} className="font-display text-title font-semibold">
                {t('themes.library')}
              </h1>
              {count !== null && (
                <span className="text-caption text-ink-3 tabular-nums @max-[32rem]/header:sr-only">
                  {t('themes.count', { count })}
                </span>
              )}
            </div>

            <ListSearch
              value={query}
              onValueChange={setQuery}
              label={t('themes.searchPlaceholder')}
              wrapperClassName="w-52 min-w-0"
            />
            <HeaderAction className="h-8" onClick={onceOnClick(createTheme)}>
              {t('themes.new')}
            </HeaderAction>
          </div>
          <p className="text-caption text-ink-3">{t('themes.librarySubtitle')}</p>
        </header>
        <LazyPane onKeyDown={handleNavKeys} className="scroll-py-2 bg-well">
          <ThemeGrid query={useDeferredValue(query)} headingId={headingId} onQuery={setQuery} />
        </LazyPane>
      </div>
      {editorOpen && (
        // Its room is kept while it loads, so that the edited card is scrolled to where it will stay.
        <Suspense fallback={<div className={EDITOR_WIDTH} />}>
          <ThemeEditor themeId={editedId} className={EDITOR_WIDTH} />
        </Suspense>
      )}
    </div>
  )
})
