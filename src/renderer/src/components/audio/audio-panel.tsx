/*
 * Lays out the Audio section: the player card on top, and below it either the queue or the library
 * of audio files. Imported files go into the library first and then to the end of the queue, and
 * both lists follow from the stores. While the panel is mounted it also keeps the queue in step
 * with the library, dropping hashes whose file is gone. The search text is held here, so it
 * survives a switch between the two views.
 */
import { useEffect, useState } from 'react'
import { useT } from '../../i18n.tsx'
import { loadMedia } from '../../store/media.ts'
import { storeT, useStore } from '../../store/state.ts'
import { notify, reportFailure } from '../../store/toasts.ts'
import { PanelBody, Segmented } from '../../ui/index.ts'
import { audioPlayer, useAudio } from '../../utils/audio-player/index.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { HeaderAction } from '../library/header-action.tsx'
import { LibraryHeader } from '../library/library-header.tsx'
import { useAudioFiles } from './audio-files.ts'
import { LibraryList } from './library-list.tsx'
import { PlayerCard } from './player-card.tsx'
import { QueueList } from './queue-list.tsx'

/**
 * Handles its own failures with a toast, so the caller only has to track that it is busy.
 */
async function importAudio(): Promise<void> {
  try {
    const records = await window.api.pickMediaFiles('audio')
    // Nothing picked means nothing to reload, queue or announce.
    if (records.length === 0) return
    // The library must be reloaded before the hashes are queued, because AudioPanel forgets a
    // queued hash that the known library lacks.
    await loadMedia()
    audioPlayer.enqueue(records.map(({ hash }) => hash))
    notify(storeT()('audio.imported', { count: records.length }), 'success')
  } catch (error) {
    reportFailure('Audio import failed:', error, 'audio.importFailed')
  }
}

export function AudioPanel() {
  const t = useT()
  const files = useAudioFiles()
  const queue = useAudio((state) => state.queue)
  // An empty list or one still loading proves nothing about a missing file, so the queue is not
  // pruned against it.
  const libraryKnown = useStore(({ mediaItems, mediaLoading }) => mediaItems.length > 0 && !mediaLoading)
  // The queue's length picks only the first view; later changes to the queue don't switch it.
  const [view, setView] = useState<'queue' | 'library'>(queue.length > 0 ? 'queue' : 'library')
  const [search, setSearch] = useState('')
  const [importing, run] = useBusy()
  const startImport = () => run(importAudio)

  useEffect(() => void audioPlayer.refreshDevices(), [])
  useEffect(() => {
    // The set makes a hash that is queued several times be forgotten in a single call.
    if (libraryKnown) for (const hash of new Set(queue)) if (!files.has(hash)) audioPlayer.forget(hash)
  }, [libraryKnown, queue, files])

  return (
    <>
      <LibraryHeader
        tab="audio"
        actions={
          <HeaderAction icon="upload" busy={importing} onClick={startImport}>
            {t('audio.import')}
          </HeaderAction>
        }
      />
      <PanelBody className="flex flex-col">
        <PlayerCard />
        <div className="@container border-b px-3 py-2">
          <Segmented
            fullWidth
            size="sm"
            className="flex @max-[18rem]:[&_svg]:hidden"
            ariaLabel={t('audio.view')}
            value={view}
            onChange={setView}
            options={[
              { value: 'queue', label: t('audio.queue'), icon: 'list', count: queue.length },
              { value: 'library', label: t('audio.library'), icon: 'folder', count: files.size },
            ]}
          />
        </div>
        {view === 'queue' ? (
          <QueueList onBrowse={() => setView('library')} />
        ) : (
          <LibraryList search={search} onSearch={setSearch} onImport={startImport} />
        )}
      </PanelBody>
    </>
  )
}
