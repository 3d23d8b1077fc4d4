/*
 * Shows the player's queue as a list that can be reordered by dragging, and lets the user clear it
 * with a way back. The drag hook keeps which row is being moved and which one it is over, and
 * hands each row its handlers and marks. The order itself changes only in the player, on drop, and
 * returns here through the store. An empty queue shows a hint that leads to the library.
 */
import { type ComponentProps, type DragEvent, useState } from 'react'
import { useT } from '../../i18n.tsx'
import { offerUndo } from '../../store/toasts.ts'
import { Button, cn, EmptyState, Icon, useConfirm, VirtualList } from '../../ui/index.ts'
import { audioPlayer, useAudio } from '../../utils/audio-player/index.ts'
import { handleNavKeys } from '../../utils/input/list-keys.ts'
import { useAudioFiles } from './audio-files.ts'
import { QueueRow } from './queue-row.tsx'

/**
 * A type of its own lets a row recognise drags that began in this list and ignore files or text
 * from elsewhere.
 */
const DRAG_TYPE = 'application/x-orvanta-audio-queue'
const LANDING_LINE = 'after:absolute after:inset-x-0 after:h-0.5 after:rounded-full after:bg-brand-1'

/** Answers what makes a row a source and a target of reordering. Other drags are never accepted. */
function useRowDrag(): (row: number) => ComponentProps<'div'> {
  // The source row is kept in state because the browser hides the dragged data until the drop;
  // during the drag only its types can be read.
  const [drag, setDrag] = useState<{ from: number; to: number } | null>(null)
  const isOurs = ({ dataTransfer }: DragEvent) => dataTransfer.types.includes(DRAG_TYPE)

  // The line shows where the row will land: dragging row 1 onto row 4 draws it below row 4,
  // dragging 4 onto 1 draws it above row 1. The source row itself gets none.
  return (row) => ({
    draggable: true,
    className: cn(
      drag?.from === row && 'opacity-40',
      drag?.to === row &&
        drag.from !== row && [LANDING_LINE, drag.from < row ? 'after:-bottom-0.5' : 'after:-top-0.5'],
    ),
    onDragStart({ dataTransfer }) {
      dataTransfer.setData(DRAG_TYPE, String(row))
      dataTransfer.effectAllowed = 'move'
      setDrag({ from: row, to: row })
    },
    onDragOver(event) {
      if (!drag || !isOurs(event)) return
      // Without this the browser refuses the drop and onDrop never runs.
      event.preventDefault()
      event.dataTransfer.dropEffect = 'move'
      // This event repeats while the pointer rests, so the state is set only when the row changes.
      if (drag.to !== row) setDrag({ ...drag, to: row })
    },
    onDrop(event) {
      if (!isOurs(event)) return
      event.preventDefault()
      audioPlayer.moveTo(Number.parseInt(event.dataTransfer.getData(DRAG_TYPE), 10), row)
      setDrag(null)
    },
    // Also runs when a drag is cancelled or ends outside the list, where no drop would clear the
    // marks.
    onDragEnd: () => setDrag(null),
  })
}

export function QueueList({ onBrowse }: { onBrowse: () => void }) {
  const t = useT()
  const confirm = useConfirm()
  const files = useAudioFiles()
  const queue = useAudio((state) => state.queue)
  const dragProps = useRowDrag()

  async function clear() {
    const description = t('audio.clearQueueBody', { count: queue.length })
    if (
      !(await confirm({
        title: t('audio.clearQueueTitle'),
        description,
        confirmLabel: t('audio.clearQueue'),
      }))
    )
      return
    audioPlayer.clear()
    // `queue` is the array from the render in which Clear was pressed, so it still has the
    // entries. They are put back only while the queue is empty, so that an undo doesn't mix them
    // with tracks queued since.
    const undo = () => audioPlayer.getState().queue.length === 0 && audioPlayer.enqueue(queue)
    offerUndo(t('audio.queueCleared'), undo)
  }

  if (queue.length === 0) {
    return (
      <EmptyState
        compact
        icon="list"
        title={t('audio.queueEmptyTitle')}
        description={t('audio.queueEmpty')}
        secondary={{ label: t('audio.browse'), icon: 'folder', onClick: onBrowse }}
      />
    )
  }
  // Rows are keyed and addressed by position, not by hash. A hash that the library doesn't know
  // yet shows an ellipsis for its name.
  return (
    <>
      <VirtualList
        ordered
        label={t('audio.queue')}
        items={queue}
        itemKey={(_hash, row) => row}
        itemHeight={32}
        onKeyDown={handleNavKeys}
        className="min-h-20 basis-0 p-1"
      >
        {(hash, row) => (
          <QueueRow row={row} name={files.get(hash)?.originalName ?? '…'} {...dragProps(row)} />
        )}
      </VirtualList>
      <div className="flex shrink-0 items-center justify-between border-t py-0.5 pr-1.5 pl-3 text-2xs text-ink-4">
        {t('audio.reorderHint')}
        <Button
          variant="ghost"
          size="sm"
          className="h-7 px-2 text-caption -outline-offset-2"
          onClick={() => void clear()}
        >
          <Icon name="trash" size={14} />
          {t('audio.clearQueue')}
        </Button>
      </div>
    </>
  )
}
