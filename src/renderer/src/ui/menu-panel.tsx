import { type MouseEvent, type RefObject, useEffect, useRef, useState } from 'react'
import { useListener } from '../utils/hooks/use-listener.ts'
import { useModalLayer } from '../utils/input/modal-stack.ts'
import { AnchoredPanel } from './anchored-panel.tsx'
import { cn } from './cn.ts'
import { Icon } from './icon.tsx'
import { Kbd } from './kbd.tsx'
import { type DropdownMenuEntry, type DropdownMenuItem, isVisibleItem, MENU_SEPARATOR } from './menu-entry.ts'
import { type Opener, returnFocus, usePassOnOpener } from './opener.ts'
import type { AnchorLike } from './placement.ts'
import { rove, VERTICAL_MOVES } from './roving.ts'
import { useOutsidePress } from './use-outside-press.ts'

export interface MenuPanelProps {
  open: boolean
  items: readonly DropdownMenuEntry[]
  label: string
  anchorRef: RefObject<AnchorLike | null>
  align: 'start' | 'end'
  /** The trigger, which toggles the menu itself. */
  insideRef?: RefObject<Element | null>
  /** Where Escape gives the focus back to, and where Tab goes on from. */
  opener: Opener
  onClose: (returnFocus: boolean) => void
  initialFocus?: 'first' | 'last' | undefined
  /** A new value applies `initialFocus` again. */
  openKey?: number
}

export function MenuPanel({
  open,
  items,
  label,
  anchorRef,
  align,
  insideRef,
  opener,
  onClose,
  initialFocus,
  openKey = 0,
}: MenuPanelProps) {
  const panelRef = useRef<HTMLDivElement>(null)
  // Callers build the entries anew on every render, so only positions are kept, never the list.
  const enabled = items.flatMap((entry, index) => (isVisibleItem(entry) && !entry.disabled ? [index] : []))
  const opening = open ? `${openKey} ${initialFocus}` : null
  const [roving, setRoving] = useState<{ opening: string | null; active?: number | undefined }>({
    opening: null,
  })
  if (roving.opening !== opening)
    setRoving({ opening, active: open && initialFocus ? rove(enabled, null, initialFocus) : undefined })
  const activate = (active: number | undefined) => setRoving({ opening, active })

  useModalLayer(open, () => onClose(true))
  useOutsidePress(open, [panelRef, insideRef], () => onClose(false))
  usePassOnOpener(panelRef, opener)

  useEffect(() => {
    if (roving.active !== undefined) panelRef.current?.querySelector<HTMLElement>('[tabindex="0"]')?.focus()
  }, [roving])

  function onKeyDown(event: KeyboardEvent) {
    const move = VERTICAL_MOVES[event.key]
    const presses = event.key === 'Enter' || event.key === ' '
    const isOwn = [panelRef, insideRef].some((ref) => ref?.current?.contains(document.activeElement))
    if (move || (presses && !isOwn)) {
      // After a right click the focus is still on the row or slide, which would be pressed, or whose list would move.
      event.stopPropagation()
      event.preventDefault()
      if (move) activate(rove(enabled, roving.active, move))
    } else if (event.key === 'Tab') {
      // The panel stands at the end of the page; from the opener the browser finds the control that really comes next.
      returnFocus(opener)
      onClose(false)
    }
  }
  useListener(document, 'keydown', onKeyDown, { active: open, capture: true })

  function suppressPlatformMenu(event: MouseEvent) {
    event.preventDefault()
    event.stopPropagation()
  }

  return (
    <AnchoredPanel
      ref={panelRef}
      open={open}
      anchorRef={anchorRef}
      align={align}
      role="menu"
      aria-label={label}
      onContextMenu={suppressPlatformMenu}
      className="max-h-[calc(100vh-16px)] max-w-md min-w-(--w-menu-min) overflow-y-auto p-1"
    >
      {items.map((entry, index) =>
        entry === MENU_SEPARATOR ? (
          <div key={index} role="separator" className="mx-2 my-1 h-px bg-line" />
        ) : (
          !entry.hidden && (
            <MenuItem
              key={entry.key === undefined ? index : `key ${entry.key}`}
              item={entry}
              active={index === roving.active}
              onHover={() => activate(index)}
              onChoose={() => {
                // Left on the page, a keyboard user's next Enter would be Take. The action may still move the focus on.
                onClose(opener.keyboard)
                entry.onSelect()
              }}
            />
          )
        ),
      )}
    </AnchoredPanel>
  )
}

interface MenuItemProps {
  item: DropdownMenuItem
  active: boolean
  onHover: () => void
  onChoose: () => void
}

function MenuItem({
  item: { label, icon, shortcut, danger, disabled },
  active,
  onHover,
  onChoose,
}: MenuItemProps) {
  return (
    <button
      type="button"
      role="menuitem"
      tabIndex={active ? 0 : -1}
      disabled={disabled}
      onMouseMove={active || disabled ? undefined : onHover}
      onClick={onChoose}
      className={cn(
        'flex h-8 w-full items-center gap-2.25 rounded-field px-2 text-left -outline-offset-2 disabled:opacity-40',
        danger && 'text-danger-ink',
        active && (danger ? 'bg-danger-tint' : 'bg-surface-3'),
      )}
    >
      {icon ? (
        <Icon name={icon} size={15} className={cn(!danger && 'text-ink-3')} />
      ) : (
        <span className="w-3.75 shrink-0" />
      )}
      <span className="flex-1 truncate">{label}</span>
      {shortcut && <Kbd keys={shortcut} className="ml-4 bg-transparent" />}
    </button>
  )
}
