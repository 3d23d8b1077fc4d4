import { type DragEvent, useCallback, useState } from 'react'
import { getState } from '../../store/state.ts'
import { hasDragPayload, readDragPayload, setDragPayload } from '../../utils/input/dnd.ts'
import { dropPayload } from './drop.ts'

/** By the middle of the row proper, so that a drop on its section heading always lands before it. */
function gapAt({ target, clientY }: DragEvent): number {
  const entry = target instanceof Element ? target.closest<HTMLElement>('[data-row-index]') : null
  const row = entry?.querySelector('[draggable]')?.getBoundingClientRect()
  if (!entry || !row) return getState().serviceItems.length
  return Number(entry.dataset.rowIndex) + Number(clientY > row.top + row.height / 2)
}

/** `handlers` go on the list's body. `gap` is where a drop would land: before the row of that index. */
export function useListDrag() {
  const [draggedId, setDraggedId] = useState<string | null>(null)
  const [gap, setGap] = useState<number | null>(null)

  const startDrag = useCallback((id: string, event: DragEvent) => {
    setDragPayload(event, { source: 'service', id })
    setDraggedId(id)
  }, [])

  function onDragEnd() {
    setDraggedId(null)
    setGap(null)
  }
  function onDragOver(event: DragEvent) {
    if (!hasDragPayload(event)) return
    event.preventDefault()
    event.dataTransfer.dropEffect = draggedId ? 'move' : 'copy'
    setGap(gapAt(event))
  }
  function onDragLeave({ currentTarget, relatedTarget }: DragEvent) {
    if (!(relatedTarget instanceof Node && currentTarget.contains(relatedTarget))) setGap(null)
  }
  function onDrop(event: DragEvent) {
    onDragEnd()
    const payload = readDragPayload(event)
    if (!payload) return
    event.preventDefault()
    void dropPayload(payload, gapAt(event))
  }

  return {
    draggedId,
    gap,
    startDrag,
    handlers: { onDragEnter: onDragOver, onDragOver, onDragLeave, onDrop, onDragEnd },
  }
}
