/*
 * Puts together the media tab of the library: import menu, search, kind filter, selection bar and
 * the grid or a placeholder. Store items are narrowed to pictures, then by kind and search, and
 * the multi-selection works on the resulting order. A finished import resets whatever could hide
 * the new files and makes them the selection, ready to be added in one go. Adding the picks builds
 * a single running-order item from them and clears the selection. The camera dialog is mounted
 * only while it is open.
 */
import { useEffect, useMemo, useState } from 'react'
import { useT } from '../../i18n.tsx'
import { loadMedia } from '../../store/media.ts'
import { addAndCue } from '../../store/running-order.ts'
import { useStore } from '../../store/state.ts'
import { Button, EmptyState, MENU_SEPARATOR, PanelBody, Segmented, SkeletonGrid } from '../../ui/index.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { onceOnClick } from '../../utils/input/double-click.ts'
import { useMultiSelect } from '../../utils/input/multi-select.ts'
import { filesNamed } from '../../utils/library/media.ts'
import { HeaderMenu } from '../library/header-action.tsx'
import { LibraryHeader, LibraryHint } from '../library/library-header.tsx'
import { ListSearch } from '../library/list-search.tsx'
import { SelectionBar } from '../library/selection-bar.tsx'
import { importFiles, isPicture, itemOf } from './bin-actions.ts'
import { LiveInputDialog } from './live-input-dialog.tsx'
import { MediaGrid } from './media-grid.tsx'
import type { PictureKind } from './media-thumb.tsx'

type Filter = 'all' | PictureKind

/**
 * Gives the selection two lists: the hashes in visible order, and those of the whole library, so
 * that it can tell a file that is filtered out from one that no longer exists.
 */
function usePictures(filter: Filter, search: string) {
  const mediaItems = useStore((state) => state.mediaItems)
  const library = useMemo(() => {
    const all = mediaItems.filter(isPicture)
    const ofKind = (wanted: PictureKind) => all.filter(({ kind }) => kind === wanted)
    const byHash = new Map(all.map((file) => [file.hash, file]))
    // Both kinds are worked out up front because the filter's counts need them whichever one is
    // active. The keys match the filter values, so `library[filter]` needs no branching.
    return { all, image: ofKind('image'), video: ofKind('video'), byHash, hashes: [...byHash.keys()] }
  }, [mediaItems])
  const visible = useMemo(() => filesNamed(library[filter], search), [library, filter, search])
  const order = useMemo(() => visible.map(({ hash }) => hash), [visible])
  return { library, visible, selection: useMultiSelect(order, library.hashes) }
}

export function MediaLibrary() {
  const t = useT()
  const [filter, setFilter] = useState<Filter>('all')
  const [search, setSearch] = useState('')
  const [liveInputOpen, setLiveInputOpen] = useState(false)
  // Counts finished imports. It is part of the grid's key, so an import remounts the grid even
  // when filter and search stay as they were.
  const [imports, setImports] = useState(0)
  const [importing, run] = useBusy()
  const { library, visible, selection } = usePictures(filter, search)
  const isEmpty = library.all.length === 0
  // A reload of the media shows the skeleton only if there is nothing to show yet; with files
  // present the grid stays in place.
  const loading = useStore(({ isLoading, mediaLoading }) => isLoading || (mediaLoading && isEmpty))
  const pickCount = selection.ids.length

  useEffect(() => void loadMedia(), [])

  // Returns a click handler for one kind, so that the header menu and the empty state share the
  // same import.
  const importer = (kind: PictureKind) => () =>
    run(async () => {
      const hashes = await importFiles(kind)
      // Without any imported file the filter, the search and the picks are left alone.
      if (hashes.length === 0) return
      // Importing images under the 'video' filter switches to 'all', where they are visible; under
      // 'image' or 'all' the filter stays.
      setFilter((was) => (was === kind ? was : 'all'))
      setSearch('')
      setImports((count) => count + 1)
      // The new files replace the earlier picks instead of joining them.
      selection.replace(hashes)
    })

  function addPicks() {
    // Files go in the order of the picks, not that of the grid. A hash without a file in the
    // library is dropped, since `flatMap` flattens the empty array away. Looking in the whole
    // library keeps picks that the current search hides.
    void addAndCue(itemOf(selection.ids.flatMap((hash) => library.byHash.get(hash) ?? [])))
    selection.clear()
  }

  function showAll() {
    setSearch('')
    setFilter('all')
  }

  function placeholder() {
    // Loading has to be checked first, or an empty library would offer imports before its files
    // have arrived.
    if (loading) return <SkeletonGrid count={8} className="grid-cols-2" />
    // The library has files, so the filter or the search hides them, and the way out is to reset
    // both.
    if (!isEmpty) return <EmptyState variant="no-results" onClear={showAll} />
    return (
      <EmptyState
        icon="image"
        title={t('libraryDrawer.media.emptyTitle')}
        description={t('libraryDrawer.media.emptyBody')}
        primary={{ label: t('libraryDrawer.media.images'), icon: 'image', onClick: importer('image') }}
        secondary={{ label: t('libraryDrawer.media.videos'), icon: 'video', onClick: importer('video') }}
      />
    )
  }

  return (
    <>
      <LibraryHeader
        tab="media"
        actions={
          <HeaderMenu
            label={t('libraryDrawer.media.importMenu')}
            icon="upload"
            busy={importing}
            items={[
              {
                label: t('libraryDrawer.media.importImages'),
                icon: 'image',
                disabled: importing,
                onSelect: importer('image'),
              },
              {
                label: t('libraryDrawer.media.importVideos'),
                icon: 'video',
                disabled: importing,
                onSelect: importer('video'),
              },
              MENU_SEPARATOR,
              { label: t('liveInput.menu'), icon: 'webcam', onSelect: () => setLiveInputOpen(true) },
            ]}
          >
            {t('library.import')}
          </HeaderMenu>
        }
      />
      <div className="@container flex shrink-0 flex-col gap-2 px-3 py-2">
        <ListSearch
          value={search}
          onValueChange={setSearch}
          label={t('libraryDrawer.media.searchPlaceholder')}
        />
        <Segmented
          fullWidth
          size="sm"
          className="@max-[17rem]:**:data-count:hidden"
          ariaLabel={t('libraryDrawer.media.filterLabel')}
          value={filter}
          onChange={setFilter}
          options={[
            { value: 'all', label: t('libraryDrawer.media.all'), count: library.all.length },
            { value: 'image', label: t('libraryDrawer.media.images'), count: library.image.length },
            { value: 'video', label: t('libraryDrawer.media.videos'), count: library.video.length },
          ]}
        />
      </div>
      {pickCount > 0 && (
        <SelectionBar count={pickCount} onClear={selection.clear}>
          <Button size="sm" className="h-7 px-2 text-caption" onClick={onceOnClick(addPicks)}>
            {t(pickCount > 1 ? 'libraryDrawer.media.addSelected' : 'ui.add')}
          </Button>
        </SelectionBar>
      )}
      {loading || visible.length === 0 ? (
        <PanelBody>{placeholder()}</PanelBody>
      ) : (
        <>
          {/* Another search starts at the top, which is also where imported files appear. */}
          <MediaGrid key={`${imports} ${filter} ${search}`} files={visible} selection={selection} />
          <LibraryHint>{t('libraryDrawer.media.hint')}</LibraryHint>
        </>
      )}
      {liveInputOpen && <LiveInputDialog onClose={() => setLiveInputOpen(false)} />}
    </>
  )
}
