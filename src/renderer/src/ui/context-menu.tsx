import { createContext, type MouseEvent, type ReactNode, use, useCallback, useState } from 'react'
import { useT } from '../i18n.tsx'
import { useListener } from '../utils/hooks/use-listener.ts'
import { type DropdownMenuEntry, isVisibleItem } from './menu-entry.ts'
import { MenuPanel, type MenuPanelProps } from './menu-panel.tsx'
import { asOpener, returnFocus } from './opener.ts'
import { ANCHOR_GAP, type AnchorLike } from './placement.ts'

export type OpenContextMenu = (event: MouseEvent, items: readonly DropdownMenuEntry[], label?: string) => void

interface Menu extends Pick<MenuPanelProps, 'items' | 'anchorRef' | 'opener' | 'initialFocus'> {
  label: string | undefined
  openKey: number
}

const ContextMenuContext = createContext<OpenContextMenu>(() => {})

/** Call the result from a row's context-menu handler, with the same entries as the row's kebab. */
export const useContextMenu = (): OpenContextMenu => use(ContextMenuContext)

/** Shift+F10 or the Menu key. A Control-click on macOS can report the primary button too. */
const isFromKeyboard = ({ button, clientX, clientY, ctrlKey }: MouseEvent): boolean =>
  !ctrlKey && (button !== 2 || (clientX === 0 && clientY === 0))

/** Turned inside out by the gap that placement adds, so that the menu's corner meets the pointer. */
const pointAnchor = ({ clientX: x, clientY: y }: MouseEvent): AnchorLike => ({
  getBoundingClientRect: () => ({ top: y + ANCHOR_GAP, bottom: y - ANCHOR_GAP, left: x, right: x, width: 0 }),
})

export function ContextMenuProvider({ children }: { children: ReactNode }) {
  const t = useT()
  const [open, setOpen] = useState(false)
  // Outlives the closing, for the exit.
  const [menu, setMenu] = useState<Menu | null>(null)

  const openMenu = useCallback<OpenContextMenu>((event, items, label) => {
    if (!items.some(isVisibleItem)) return
    event.preventDefault()
    event.stopPropagation()
    const target = event.currentTarget
    const element = target.contains(document.activeElement) ? document.activeElement : null
    const keyboard = isFromKeyboard(event)
    const anchorRef = { current: keyboard ? (element ?? target) : pointAnchor(event) }
    const origin = asOpener(element)
    const opener = { ...origin, keyboard: keyboard || origin.keyboard }
    const initialFocus = keyboard ? 'first' : undefined
    setMenu((last) => ({ items, label, anchorRef, opener, initialFocus, openKey: (last?.openKey ?? 0) + 1 }))
    setOpen(true)
  }, [])

  function close(giveFocusBack: boolean) {
    setOpen(false)
    if (giveFocusBack) returnFocus(menu?.opener ?? null)
  }
  /** A menu taller than the window scrolls itself, which moves nothing from under it. */
  function closeOnScroll({ target }: Event) {
    if (!(target instanceof Element && target.role === 'menu')) close(false)
  }
  useListener(window, 'scroll', closeOnScroll, { active: open, capture: true })
  useListener(window, 'resize', () => close(false), { active: open })
  useListener(window, 'blur', () => close(false), { active: open })

  return (
    <ContextMenuContext value={openMenu}>
      {children}
      {menu && (
        <MenuPanel
          {...menu}
          open={open}
          label={menu.label ?? t('ui.moreActions')}
          align="start"
          onClose={close}
        />
      )}
    </ContextMenuContext>
  )
}
