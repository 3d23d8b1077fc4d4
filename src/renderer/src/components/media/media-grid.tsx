/*
 * Renders the picture files as a virtual grid of tiles and connects them to the multi-selection.
 * From the picked hashes it derives each tile's number and the batch that a drag or a delete acts
 * on. Deleting asks for confirmation first, then clears the picks and removes the files.
 */
import { type KeyboardEvent, useMemo } from 'react'
import { useT } from '../../i18n.tsx'
import { useConfirm, VirtualList } from '../../ui/index.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'
import { handleNavKeys } from '../../utils/input/list-keys.ts'
import { hasOpenModal } from '../../utils/input/modal-stack.ts'
import type { MultiSelect } from '../../utils/input/multi-select.ts'
import { deleteFiles, type PictureFile } from './bin-actions.ts'
import { MediaTile, tileHeight } from './media-tile.tsx'

/** Two of them fit the library column as it opens. */
const MIN_TILE_WIDTH = 136

export function MediaGrid({ files, selection }: { files: readonly PictureFile[]; selection: MultiSelect }) {
  const t = useT()
  const confirm = useConfirm()
  const { ids, click, toggle, clear } = selection
  // Numbers follow the order of `ids` and start at 1, which leaves 0 free to mean "not picked".
  const pickNumbers = useMemo(() => new Map(ids.map((hash, index) => [hash, index + 1])), [ids])
  // Lengths 0 and 1 index the tuple; from 2 on the lookup is undefined and becomes 'several'.
  const picks = (['none', 'one'] as const)[ids.length] ?? 'several'

  // With A and B picked, acting on A takes both, while acting on an unpicked C takes C alone.
  const batchOf = useLatest((hash: string) => (pickNumbers.has(hash) ? ids : [hash]))

  const askToDelete = useLatest(async ({ hash, originalName: name }: PictureFile) => {
    // Taken before the question, so that the files deleted are the ones counted in its title.
    const batch = batchOf(hash)
    const confirmed = await confirm({
      title:
        batch.length > 1
          ? t('libraryDrawer.media.deleteManyTitle', { count: batch.length })
          : t('confirm.deleteTitle', { name }),
      description: t('libraryDrawer.media.deleteBody'),
      confirmLabel: t('common.delete'),
    })
    if (!confirmed) return
    clear()
    await deleteFiles(batch)
  })

  function onKeyDown(event: KeyboardEvent) {
    // Escape drops the picks when there are some and no modal is open; otherwise the key goes on
    // to list navigation. Stopping it here keeps handlers further up from acting on the same
    // press.
    if (event.key !== 'Escape' || event.shiftKey || ids.length === 0 || hasOpenModal())
      return handleNavKeys(event)
    event.preventDefault()
    event.stopPropagation()
    clear()
  }

  return (
    <VirtualList
      label={t('libraryDrawer.media.gridLabel')}
      items={files}
      itemKey={({ hash }) => hash}
      itemHeight={tileHeight}
      minItemWidth={MIN_TILE_WIDTH}
      gap={8}
      onKeyDown={onKeyDown}
      className="scroll-pt-1 scroll-pb-13 py-1 pr-1 pl-3"
    >
      {(file) => (
        <MediaTile
          file={file}
          pickNumber={pickNumbers.get(file.hash) ?? 0}
          picks={picks}
          click={click}
          toggle={toggle}
          batchOf={batchOf}
          onDelete={askToDelete}
        />
      )}
    </VirtualList>
  )
}
