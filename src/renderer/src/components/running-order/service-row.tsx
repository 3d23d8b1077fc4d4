/*
 * Draws one row of the running order: a button that selects it, a surface that can be dragged, a
 * context menu and, from a certain width up, a go-live button beside the actions menu. Clicks and
 * drag starts go up to the list with the item's id, while the key handler deletes and moves the
 * item itself. The facts about the row are handed on whole, so that the actions menu and the
 * context menu are both built by `rowMenu`. How near the row is to the view decides when its
 * thumbnail, detail line and actions are drawn.
 */
import { type DragEvent, type KeyboardEvent, memo, type MouseEvent, useRef } from 'react'
import { useT } from '../../i18n.tsx'
import { getState, useStore } from '../../store/state.ts'
import { Dot, DropdownMenu, IconButton, useActivated, useContextMenu, useNearView } from '../../ui/index.ts'
import { aimDoubleClick } from '../../utils/input/double-click.ts'
import { deleteOnKey } from '../../utils/input/keyboard.ts'
import { isSelectClick, noShiftTextSelect } from '../../utils/input/multi-select.ts'
import { move } from './edits.ts'
import { DetailLine, ItemThumb, pageCountOf } from './row-details.tsx'
import { presentRow, type RowFacts, rowMenu } from './row-menu.ts'

/**
 * The keys are also the range of the `tally` prop and go to `Dot` as its tone. A new key therefore
 * needs a tone there and a label where the dot is drawn, which now treats whatever is not `live`
 * as the preview.
 */
const TALLY_RING = { live: 'inset-ring inset-ring-live-ring', cue: 'inset-ring inset-ring-cue-ring' }

/** In the gap above its parent. */
export const DropLine = () => (
  <div className="pointer-events-none absolute inset-x-2 -top-px z-1 h-0.5 rounded-full bg-focus" />
)

/**
 * Mounted only once the row has its details, so a far row does not take on these store
 * subscriptions.
 */
function RowActions(facts: RowFacts) {
  const t = useT()
  const { item } = facts
  // Subscribed rather than read once: the go-live button is disabled at 0 pages and has to come
  // back when the count rises.
  const pageCount = useStore((state) => pageCountOf(state, item))
  // The menu's "Edit slides" goes with its presentation.
  useStore((state) => state.decks.some(({ id }) => id === item.deckId))
  return (
    <>
      <span className="hidden @sm:flex">
        <IconButton
          icon="live"
          size="iconSm"
          label={t('libraryDrawer.goLive')}
          disabled={pageCount === 0}
          className="text-ink-4 -outline-offset-2"
          onClick={(event) => {
            aimDoubleClick(event)
            presentRow(item.id)
          }}
        />
      </span>
      <DropdownMenu
        label={t('service.itemActions', { title: item.title })}
        items={rowMenu(t, facts, pageCount)}
        className="text-ink-4 -outline-offset-2"
      />
    </>
  )
}

/**
 * `index` counts from 0 and is shown plus one. `tally` is null for a row that is neither live nor
 * cued. `hintId` names an element drawn elsewhere that describes the row's button.
 */
interface ServiceRowProps extends RowFacts {
  selected: boolean
  tally: keyof typeof TALLY_RING | null
  dragged: boolean
  dropBefore: boolean
  hintId: string
  onClick: (id: string, event: MouseEvent) => void
  onDragStart: (id: string, event: DragEvent) => void
}

/** Far from the view only its number and title are drawn: a running order may have five hundred. */
export const ServiceRow = memo(function ServiceRow(props: ServiceRowProps) {
  // What is left after the row's own props are taken out is exactly the `RowFacts`, so a prop
  // added for the row alone has to be named here or it travels on to the menus.
  const { selected, tally, dragged, dropBefore, hintId, onClick, onDragStart, ...facts } = props
  const { item, index, picks, commands } = facts
  const t = useT()
  const openMenu = useContextMenu()
  const ref = useRef<HTMLLIElement>(null)
  // The thumbnail follows this value directly, whereas the details go through `useActivated`
  // below. The thumbnail sits in a span of fixed width, so the title does not shift when it comes
  // or goes.
  const near = useNearView(ref)
  // These stay once they are there, since the focus may be on one of them.
  const hasDetails = useActivated(near)

  // Handles the deletion key and Alt with the up or down arrow. It sits on the main button, so
  // keys pressed in the row's other buttons do not reach it.
  function onKeyDown(event: KeyboardEvent) {
    // `deleteOnKey` returns a handler, which is called at once with this event. The code then goes
    // on to the arrow test whatever the key was.
    deleteOnKey(() => commands.remove(item.id))(event)
    if (!event.altKey || isSelectClick(event) || (event.key !== 'ArrowUp' && event.key !== 'ArrowDown'))
      return
    // Reached only for a move, so that plain arrows still travel up to handlers above. Here
    // neither the browser nor such a handler may act on the same press.
    event.preventDefault()
    event.stopPropagation()
    move(item.id, event.key === 'ArrowUp' ? -1 : 1)
  }

  // The page count is read when the menu opens, not subscribed to, so a change in the count alone
  // does not draw the whole row again.
  const onContextMenu = (event: MouseEvent) =>
    openMenu(
      event,
      rowMenu(t, facts, pageCountOf(getState(), item)),
      t('service.itemActions', { title: item.title }),
    )

  // Picks win over the selection: a row that is both gets the tint, and only the heavier title
  // still tells that it is selected.
  const ground = picks
    ? 'bg-brand-tint outline -outline-offset-2 outline-focus/45'
    : selected
      ? 'bg-surface-3'
      : 'hover:bg-surface-2'
  return (
    <li
      ref={ref}
      data-row-index={index}
      className={`group relative px-1 py-px first:pt-1 ${dragged ? 'opacity-40' : ''}`}
    >
      {dropBefore && <DropLine />}
      {item.section && <p className="truncate px-2 pt-2.5 pb-1 eyebrow group-first:pt-1.5">{item.section}</p>}
      <div
        role="presentation"
        draggable
        onDragStart={(event) => onDragStart(item.id, event)}
        onContextMenu={onContextMenu}
        className={`flex h-10.5 items-center rounded-field pr-0.5 [content-visibility:auto] ${ground} ${tally ? TALLY_RING[tally] : ''}`}
      >
        <button
          type="button"
          data-nav
          data-row-of={item.id}
          aria-current={selected || undefined}
          aria-describedby={hintId}
          onMouseDown={noShiftTextSelect}
          onClick={(event) => onClick(item.id, event)}
          onKeyDown={onKeyDown}
          className="relative flex h-full min-w-0 flex-1 items-center gap-2.5 rounded-field pr-1.5 text-left -outline-offset-2"
        >
          <span className="w-6.5 shrink-0 text-right text-2xs font-semibold text-ink-4 tabular-nums">
            {index + 1}
          </span>
          <span className="h-full w-14 shrink-0">{near && <ItemThumb item={item} />}</span>
          <span className="min-w-0 flex-1">
            <span className={`block truncate ${selected ? 'font-semibold' : 'font-medium'}`}>
              {item.title}
            </span>
            {hasDetails && <DetailLine item={item} />}
          </span>
          {tally && (
            <Dot
              tone={tally}
              pulse={tally === 'live'}
              label={t(tally === 'live' ? 'service.onAir' : 'service.inPreview')}
            />
          )}
        </button>
        {hasDetails && <RowActions {...facts} />}
      </div>
    </li>
  )
})
