/*
 * Shows the running order as a list that can be selected, reordered, picked from and edited by
 * pointer or keyboard. The items, the selection and the live state come from the store; picks,
 * drag state and the open editor live here. Rows receive a shared set of commands and report
 * clicks back, and changes go through the edit and removal functions, which update the store and
 * so redraw the list. The theme popover and the section dialog share one editing state, so only
 * one of them can be open.
 */
import {
  type KeyboardEvent,
  memo,
  type MouseEvent,
  useDeferredValue,
  useId,
  useMemo,
  useRef,
  useState,
} from 'react'
import { useT } from '../../i18n.tsx'
import { selectItem } from '../../store/running-order.ts'
import { getState, useStore } from '../../store/state.ts'
import {
  Button,
  cn,
  EmptyState,
  Icon,
  LazyPane,
  Panel,
  Popover,
  SkeletonRows,
  useConfirm,
} from '../../ui/index.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'
import { useListener } from '../../utils/hooks/use-listener.ts'
import { aimDoubleClick, isRepeatedClick } from '../../utils/input/double-click.ts'
import { isDeleteKey } from '../../utils/input/keyboard.ts'
import { handleNavKeys } from '../../utils/input/list-keys.ts'
import { isSelectClick, useMultiSelect } from '../../utils/input/multi-select.ts'
import { SelectionBar } from '../library/selection-bar.tsx'
import { setTheme } from './edits.ts'
import { ListHeader } from './list-header.tsx'
import { useListNotes } from './list-notes.ts'
import { removeRows } from './removals.ts'
import { presentRow } from './row-menu.ts'
import { SectionDialog } from './section-dialog.tsx'
import { DropLine, ServiceRow } from './service-row.tsx'
import { ThemeChoices } from './theme-choices.tsx'
import { useListDrag } from './use-list-drag.ts'
import { rowButton, useRowReveal } from './use-row-reveal.ts'

/**
 * The size of the first batch of rows, drawn ahead of the rest at the start. Shorter lists are
 * drawn whole at once.
 */
const FIRST_ROWS = 30

/** Delete after a click on a slide, or with nothing focused, means the selected item too. */
function useDeleteOfSelected(remove: (id: string) => void): void {
  function onKeyDown(event: globalThis.KeyboardEvent) {
    const { mode, previewItem, selectedItemId } = getState()
    // An event already handled elsewhere is left alone, so that a key press removes once. An open
    // preview item also stops it: the list then shows no selected row, and the deletion would hit
    // one the operator cannot see marked.
    if (event.defaultPrevented || !isDeleteKey(event) || mode !== 'show' || previewItem || !selectedItemId)
      return
    const { target } = event
    // Body is the target when nothing has the focus. Any other target must lie within a marked
    // show surface, so Delete in a text field elsewhere removes no row.
    if (target !== document.body && !(target instanceof Element && target.closest('[data-show-surface]')))
      return
    event.preventDefault()
    remove(selectedItemId)
  }
  useListener(window, 'keydown', onKeyDown, { active: true })
}

function Announcement() {
  return (
    <p aria-live="polite" aria-atomic className="sr-only">
      {useListNotes((notes) => notes.announcement)}
    </p>
  )
}

export const ServiceList = memo(function ServiceList() {
  const t = useT()
  const confirm = useConfirm()
  const hintId = useId()
  const items = useStore((state) => state.serviceItems)
  const isLoading = useStore((state) => state.isLoading)
  // At the start the rows that fill the pane are painted ahead of the others.
  const isStarting = useDeferredValue(isLoading, getState().playlist.length === 0)
  const hasAllRows = !isStarting || items.length <= FIRST_ROWS
  // While an item outside the selection is previewed, no row is marked as selected.
  const selectedId = useStore((state) => (state.previewItem ? null : state.selectedItemId))
  const cueId = useStore((state) => state.presentation.preview?.itemId)
  // An item that is both on air and cued is shown as live, since the row's tally checks this id
  // first.
  const onAirId = useStore(({ presentation }) => (presentation.isLive ? presentation.program?.itemId : null))
  const picks = useMultiSelect(useMemo(() => items.map(({ id }) => id), [items]))
  const { draggedId, gap, startDrag, handlers } = useListDrag()
  const paneRef = useRef<HTMLDivElement>(null)
  const themeAnchor = useRef<HTMLElement>(null)

  const [editing, setEditing] = useState<{ id: string; option: 'theme' | 'section' } | null>(null)
  const edited = items.find(({ id }) => id === editing?.id)
  // The row may be removed while its editor is open, for instance from a phone. Clearing the state
  // during render closes the editor, and ends at once because the condition no longer holds.
  if (editing && !edited) setEditing(null)
  const stopEditing = () => setEditing(null)
  const themeHeading = t('service.themeFor', { title: edited?.title ?? '' })

  // Acting on a picked row means all picks: with a and c picked, removing c takes both, while
  // removing b takes only b and leaves the picks alone.
  const remove = useLatest((id: string) => void removeRows(picks.has(id) ? picks.ids : [id], confirm))
  // The commands are rebuilt only when remove changes, so rows do not get new props on each render
  // of the list.
  const commands = useMemo(
    () => ({
      remove,
      editSection: (id: string) => setEditing({ id, option: 'section' }),
      chooseTheme: (id: string) => {
        // The anchor is a ref and causes no render itself, so it has to be set before the state
        // change that opens the popover.
        themeAnchor.current = rowButton(paneRef.current, id)
        setEditing({ id, option: 'theme' })
      },
    }),
    [remove],
  )
  useDeleteOfSelected(remove)
  // The selected row may lie beyond the first batch, so revealing it waits until all rows are
  // drawn.
  useRowReveal(paneRef, hasAllRows ? selectedId : null)

  const onRowClick = useLatest((id: string, event: MouseEvent) => {
    // A repeated click stops here, and so does one that the multi-selection takes for itself; only
    // a plain first click goes on to select the row.
    if (isRepeatedClick(event) || picks.click(id, event, getState().selectedItemId)) return
    // The row is presented by id, so one that has gone before the second click is not brought
    // back.
    aimDoubleClick(event, () => presentRow(id))
    selectItem(id)
  })

  function onKeyDown(event: KeyboardEvent) {
    // Alt with an arrow key moves a row, so such keys must not also move the focus through the
    // list.
    if (event.altKey || isSelectClick(event)) return
    handleNavKeys(event)
    // A row's menu is drawn elsewhere, but its keys come this way too.
    const isOnRow = event.target instanceof Node && event.currentTarget.contains(event.target)
    if (event.key !== 'Escape' || picks.ids.length === 0 || !isOnRow) return
    event.preventDefault()
    // Escape is used up by clearing the picks, so handlers further up do not act on it too.
    // Without picks it passes through untouched.
    event.stopPropagation()
    picks.clear()
  }

  return (
    <Panel as="div" className="relative">
      <ListHeader />
      {picks.ids.length > 0 && (
        <SelectionBar count={picks.ids.length} onClear={picks.clear}>
          <Button
            variant="ghost"
            className="h-7 px-2 text-caption text-danger-ink hover:text-danger-ink"
            onClick={() => void removeRows(picks.ids, confirm)}
          >
            <Icon name="trash" size={14} />
            {t('service.removeConfirm')}
          </Button>
        </SelectionBar>
      )}
      <LazyPane
        ref={paneRef}
        {...handlers}
        onKeyDown={onKeyDown}
        className={cn(
          '@container',
          items.length === 0 && gap !== null && 'bg-brand-tint inset-ring-2 inset-ring-focus',
        )}
      >
        {isLoading ? (
          <SkeletonRows rows={5} />
        ) : items.length === 0 ? (
          <EmptyState
            compact
            icon="list"
            title={t('service.emptyTitle')}
            description={t('service.emptyHint')}
            className="min-h-full short:py-2"
          />
        ) : (
          <>
            <ol aria-label={t('service.listLabel')}>
              {(hasAllRows ? items : items.slice(0, FIRST_ROWS)).map((item, index) => (
                <ServiceRow
                  key={item.id}
                  item={item}
                  index={index}
                  isLast={index === items.length - 1}
                  picks={picks.has(item.id) ? picks.ids.length : 0}
                  selected={item.id === selectedId}
                  tally={item.id === onAirId ? 'live' : item.id === cueId ? 'cue' : null}
                  dragged={item.id === draggedId}
                  dropBefore={gap === index}
                  hintId={hintId}
                  commands={commands}
                  onClick={onRowClick}
                  onDragStart={startDrag}
                />
              ))}
            </ol>
            <div className="relative h-11">{gap === items.length && <DropLine />}</div>
          </>
        )}
      </LazyPane>
      <p id={hintId} hidden>
        {t('service.rowHint')}
      </p>
      <Announcement />
      <Popover
        open={editing?.option === 'theme'}
        onClose={stopEditing}
        anchorRef={themeAnchor}
        align="end"
        autoFocus={false}
        label={themeHeading}
        className="w-80"
      >
        {edited && (
          <ThemeChoices
            heading={themeHeading}
            item={edited}
            onChoose={(themeId) => {
              // An undefined theme id is a valid choice and makes the item follow the active
              // theme.
              setTheme(edited.id, themeId)
              stopEditing()
            }}
          />
        )}
      </Popover>
      <SectionDialog item={editing?.option === 'section' ? edited : undefined} onClose={stopEditing} />
    </Panel>
  )
})
