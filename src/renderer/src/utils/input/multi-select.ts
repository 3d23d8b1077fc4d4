// Picking several rows as in a file manager: Mod+click adds or drops one, Shift+click takes a range.
import { useMemo, useState } from 'react'
import { useLatest } from '../hooks/use-latest.ts'

export interface MultiSelection {
  /** In the order they were picked. */
  ids: readonly string[]
  /** The row that was clicked last. */
  anchor: string | null
}

export type SelectModifiers = Pick<MouseEvent, 'shiftKey' | 'metaKey' | 'ctrlKey'>

export const EMPTY_SELECTION: MultiSelection = { ids: [], anchor: null }

export const isSelectClick = ({ shiftKey, metaKey, ctrlKey }: SelectModifiers): boolean =>
  shiftKey || metaKey || ctrlKey

const toggled = (ids: readonly string[], id: string): MultiSelection => ({
  ids: ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id],
  anchor: id,
})

/** `current` is the row that the list highlights by itself: the first pick starts from there. */
export function selectClick(
  order: readonly string[],
  selection: MultiSelection,
  id: string,
  { shiftKey }: SelectModifiers,
  current: string | null = null,
): MultiSelection {
  const isFirstPick = selection.ids.length === 0
  const anchor = isFirstPick && current !== null && order.includes(current) ? current : selection.anchor
  const from = anchor === null ? -1 : order.indexOf(anchor)
  if (!shiftKey)
    return toggled(
      isFirstPick && anchor !== null && anchor !== id && from >= 0 ? [anchor] : selection.ids,
      id,
    )
  const to = order.indexOf(id)
  if (to < 0) return selection
  if (from < 0) return { ids: [id], anchor: id }
  return { ids: order.slice(Math.min(from, to), Math.max(from, to) + 1), anchor }
}

export function pruneSelection(selection: MultiSelection, existing: readonly string[]): MultiSelection {
  if (selection.ids.length === 0) return selection
  const known = new Set(existing)
  const ids = selection.ids.filter((id) => known.has(id))
  return ids.length === selection.ids.length ? selection : { ...selection, ids }
}

/** The functions that change it stay the same for the list's life, so memoised rows may take them. */
export interface MultiSelect {
  ids: readonly string[]
  has: (id: string) => boolean
  /** True for a selection click; a plain click drops the picks and is the list's own. */
  click: (id: string, event: SelectModifiers, current?: string | null) => boolean
  toggle: (id: string) => void
  replace: (ids: readonly string[]) => void
  clear: () => void
}

/** A list with a search passes all its rows as `existing`, so that hidden ones stay picked. */
export function useMultiSelect(order: readonly string[], existing = order): MultiSelect {
  const [stored, setSelection] = useState(EMPTY_SELECTION)
  const selection = useMemo(() => pruneSelection(stored, existing), [stored, existing])
  if (selection !== stored) setSelection(selection)

  const click = useLatest((id: string, event: SelectModifiers, current?: string | null) => {
    const picks = isSelectClick(event)
    if (picks) setSelection(selectClick(order, selection, id, event, current))
    else if (selection.ids.length > 0 || selection.anchor !== id)
      setSelection({ ids: EMPTY_SELECTION.ids, anchor: id })
    return picks
  })
  const toggle = useLatest((id: string) => setSelection(({ ids }) => toggled(ids, id)))
  const replace = useLatest((ids: readonly string[]) =>
    setSelection({ ids: [...ids], anchor: ids.at(-1) ?? null }),
  )
  const clear = useLatest(() =>
    setSelection((old) => (old.ids.length > 0 ? { ...old, ids: EMPTY_SELECTION.ids } : old)),
  )

  const { ids } = selection
  return useMemo(() => {
    const picked = new Set(ids)
    return { ids, has: (id) => picked.has(id), click, toggle, replace, clear }
  }, [ids, click, toggle, replace, clear])
}

/** A row's mouse-down handler: Shift+click picks a range, not the text. */
export function noShiftTextSelect(event: Pick<MouseEvent, 'shiftKey' | 'preventDefault'>): void {
  if (event.shiftKey) event.preventDefault()
}
