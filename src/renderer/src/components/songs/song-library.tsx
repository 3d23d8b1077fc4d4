/*
 * Draws the song section of the library: search, selection bar, list and the import of files.
 * Songs from the store are indexed, the query picks the matches, and these feed both the list and
 * the multiple selection. A skeleton stands in while songs load. After that, an empty result
 * offers to clear the search or, with no songs at all, to create or import some. An import that
 * skipped files leaves a report, which opens the dialog until it is closed.
 */
import { useMemo, useState } from 'react'
import { useT } from '../../i18n.tsx'
import { openSongEditor } from '../../store/panels.ts'
import { useStore } from '../../store/state.ts'
import { Button, EmptyState, IconButton, PanelBody, SkeletonRows, Tooltip } from '../../ui/index.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { useMultiSelect } from '../../utils/input/multi-select.ts'
import { SHORTCUT_KEYS } from '../../utils/input/shortcuts.ts'
import { indexSongs, searchSongs } from '../../utils/library/song-search.ts'
import { HeaderAction } from '../library/header-action.tsx'
import { LibraryHeader, LibraryHint } from '../library/library-header.tsx'
import { ListSearch } from '../library/list-search.tsx'
import { SelectionBar } from '../library/selection-bar.tsx'
import { ImportIssuesDialog, type ImportReport } from './import-issues-dialog.tsx'
import { cueSongs, importSongFiles } from './song-actions.ts'
import { SongList } from './song-list.tsx'

export function SongLibrary() {
  const t = useT()
  const songs = useStore((state) => state.songs)
  const loading = useStore((state) => state.songsLoading)
  const [query, setQuery] = useState('')
  const [importing, run] = useBusy()
  const [report, setReport] = useState<ImportReport | null>(null)

  // Kept apart from the search, so that a typed key searches the existing index and only a change
  // of the songs rebuilds it.
  const index = useMemo(() => indexSongs(songs), [songs])
  const matches = useMemo(() => searchSongs(index, query), [index, query])
  // Takes the ids of the matches in their shown order and those of the whole library. Both are
  // memoised, so the hook gets the same arrays until the matches or the songs change.
  const pick = useMultiSelect(
    useMemo(() => matches.map(({ song }) => song.id), [matches]),
    useMemo(() => songs.map(({ id }) => id), [songs]),
  )

  // `importSongFiles` reports its own failures and answers null for them, as it does when no file
  // was skipped, so a null also takes away an earlier report.
  const startImport = () => run(async () => setReport(await importSongFiles()))
  const newSong = t('libraryDrawer.songs.newSong')
  const searchLabel = t('libraryDrawer.songs.searchPlaceholder')

  // Cues first and clears second, since `cueSongs` needs the ids of the selection. Picked songs
  // that are in the running order already are not added twice.
  function addPicked() {
    cueSongs(pick.ids)
    pick.clear()
  }

  return (
    <>
      <LibraryHeader
        tab="songs"
        actions={
          <>
            <IconButton
              icon="upload"
              size="iconSm"
              label={t('library.import')}
              busy={importing}
              onClick={startImport}
            />
            <Tooltip label={newSong} shortcut={SHORTCUT_KEYS.newSong}>
              <HeaderAction aria-label={newSong} onClick={() => openSongEditor()}>
                {t('library.newSong')}
              </HeaderAction>
            </Tooltip>
          </>
        }
      />
      <div className="px-3 py-2">
        <ListSearch value={query} onValueChange={setQuery} label={searchLabel} />
      </div>
      {pick.ids.length > 0 && (
        <SelectionBar count={pick.ids.length} onClear={pick.clear}>
          <Button size="sm" className="h-7 px-2 text-caption" onClick={addPicked}>
            {t('libraryDrawer.songs.addSelected', { count: pick.ids.length })}
          </Button>
        </SelectionBar>
      )}
      {!loading && matches.length > 0 ? (
        <>
          <SongList query={query} matches={matches} pick={pick} />
          <LibraryHint>{t('libraryDrawer.songs.hint')}</LibraryHint>
        </>
      ) : (
        <PanelBody>
          {loading ? (
            <SkeletonRows rows={6} />
          ) : songs.length > 0 ? (
            <EmptyState variant="no-results" onClear={() => setQuery('')} />
          ) : (
            <EmptyState
              icon="music"
              title={t('libraryDrawer.songs.emptyTitle')}
              description={t('libraryDrawer.songs.emptyBody')}
              primary={{ label: newSong, icon: 'plus', onClick: () => openSongEditor() }}
              secondary={{ label: t('library.import'), icon: 'upload', onClick: startImport }}
            />
          )}
        </PanelBody>
      )}
      {report && <ImportIssuesDialog {...report} onClose={() => setReport(null)} />}
    </>
  )
}
