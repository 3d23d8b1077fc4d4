/*
 * Draws a button that opens a menu anchored to it. The state is in two parts: open says whether
 * the panel shows, while opening holds what the latest opening was like and outlives the closing,
 * so the panel stays mounted from the first use on. Clicks and arrow keys on the trigger go
 * through show and close, which also report to onOpenChange.
 */
import { type KeyboardEvent, type MouseEvent, type ReactNode, useRef, useState } from 'react'
import { Button } from './button.tsx'
import { cn } from './cn.ts'
import { Icon } from './icon.tsx'
import { type DropdownMenuEntry, isVisibleItem } from './menu-entry.ts'
import { MenuPanel, type MenuPanelProps } from './menu-panel.tsx'
import { asOpener, returnFocus } from './opener.ts'
import { Tooltip } from './tooltip.tsx'

export interface DropdownMenuProps {
  items: readonly DropdownMenuEntry[]
  /** Names the trigger and the menu. */
  label: string
  align?: 'start' | 'end' | undefined
  /** Shown instead of the kebab. */
  trigger?: ReactNode
  /**
   * Has no effect when trigger is given, and neither has size.
   */
  kebab?: 'more' | 'moreH' | 'plus' | undefined
  size?: 'icon' | 'sm' | 'iconSm' | undefined
  className?: string | undefined
  onOpenChange?: ((open: boolean) => void) | undefined
}

type Opening = Pick<MenuPanelProps, 'opener' | 'initialFocus'> & { openKey: number }

export function DropdownMenu(props: DropdownMenuProps) {
  // Without a visible item there is no trigger either. The check has a component of its own
  // because the hooks of TriggerWithMenu must not run conditionally.
  return props.items.some(isVisibleItem) ? <TriggerWithMenu {...props} /> : null
}

function TriggerWithMenu({
  items,
  label,
  align = 'end',
  trigger,
  kebab = 'more',
  size = 'iconSm',
  className,
  onOpenChange,
}: DropdownMenuProps) {
  const triggerRef = useRef<HTMLButtonElement>(null)
  const [open, setOpen] = useState(false)
  // Null until the first opening: a list of hundreds of rows carries no idle menus.
  const [opening, setOpening] = useState<Opening | null>(null)

  function show(initialFocus?: Opening['initialFocus']) {
    // The opener is recorded here for close to hand the focus back to. openKey is 1 at the first
    // opening and one higher at each later one.
    setOpening({ opener: asOpener(triggerRef.current), initialFocus, openKey: (opening?.openKey ?? 0) + 1 })
    setOpen(true)
    onOpenChange?.(true)
  }
  function close(giveFocusBack: boolean) {
    setOpen(false)
    onOpenChange?.(false)
    if (giveFocusBack) returnFocus(opening?.opener ?? null)
  }
  function onClick(event: MouseEvent) {
    // Keeps the click from handlers further up, such as that of a clickable row around the menu.
    event.stopPropagation()
    if (open) close(false)
    else show()
  }
  function onKeyDown(event: KeyboardEvent) {
    // Enter and Space need no case here, since the browser turns them into a click on a button.
    if (event.key !== 'ArrowDown' && event.key !== 'ArrowUp') return
    // The arrows would otherwise scroll the page.
    event.preventDefault()
    event.stopPropagation()
    show(event.key === 'ArrowDown' ? 'first' : 'last')
  }

  // A custom trigger is drawn at size sm. The lone icon at that size gets a fixed width and no
  // side padding instead.
  const button = (
    <Button
      ref={triggerRef}
      variant={trigger ? 'outline' : 'ghost'}
      size={trigger ? 'sm' : size}
      expanded={open}
      aria-label={label}
      aria-haspopup="menu"
      onClick={onClick}
      onKeyDown={onKeyDown}
      className={cn(!trigger && size === 'sm' && 'w-8 px-0', className)}
    >
      {trigger || <Icon name={kebab} size={size === 'iconSm' ? 16 : 18} />}
    </Button>
  )

  // Only the icon trigger has a tooltip, which is disabled while the menu is open.
  return (
    <>
      {trigger ? (
        button
      ) : (
        <Tooltip label={label} disabled={open}>
          {button}
        </Tooltip>
      )}
      {opening && (
        <MenuPanel
          {...opening}
          open={open}
          items={items}
          label={label}
          align={align}
          anchorRef={triggerRef}
          insideRef={triggerRef}
          onClose={close}
        />
      )}
    </>
  )
}
