/*
 * Lists the library's audio files that match the search, or an empty state in their place. The
 * search text belongs to the parent, so typing and clearing both go up through `onSearch` and come
 * back as a prop.
 */
import { useMemo } from 'react'
import { useT } from '../../i18n.tsx'
import { EmptyState, VirtualList } from '../../ui/index.ts'
import { handleNavKeys } from '../../utils/input/list-keys.ts'
import { filesNamed } from '../../utils/library/media.ts'
import { ListSearch } from '../library/list-search.tsx'
import { useAudioFiles } from './audio-files.ts'
import { FileRow } from './file-row.tsx'

interface LibraryListProps {
  search: string
  onSearch: (text: string) => void
  onImport: () => void
}

export function LibraryList({ search, onSearch, onImport }: LibraryListProps) {
  const t = useT()
  const files = useAudioFiles()
  // Spreading the map's values keeps the library's order as the input for the search. The memo
  // avoids filtering again on renders where neither the files nor the text changed.
  const matches = useMemo(() => filesNamed([...files.values()], search), [files, search])

  function body() {
    // Tested before the matches, since an empty library has no matches either and would otherwise
    // offer to clear a search instead of importing.
    if (files.size === 0) {
      return (
        <EmptyState
          compact
          icon="audio"
          title={t('audio.emptyTitle')}
          description={t('audio.emptyBody')}
          secondary={{ label: t('audio.import'), icon: 'upload', onClick: onImport }}
        />
      )
    }
    // Reached only when there are files but the search hides them all; clearing the text brings
    // them back.
    if (matches.length === 0) return <EmptyState compact variant="no-results" onClear={() => onSearch('')} />
    return (
      <VirtualList
        label={t('audio.library')}
        items={matches}
        itemKey={({ hash }) => hash}
        itemHeight={42}
        onKeyDown={handleNavKeys}
        className="min-h-24 basis-0 px-1 pb-1"
      >
        {(file) => <FileRow file={file} />}
      </VirtualList>
    )
  }

  return (
    <>
      <div className="px-3 py-2">
        <ListSearch value={search} onValueChange={onSearch} label={t('audio.search')} />
      </div>
      {body()}
    </>
  )
}
