/*
 * Draws the frame of the window and ties the library's open flag to the workspace: it is closed on
 * entering live and opened on leaving it. If it is opened again in live while the mode is `show`,
 * a press elsewhere in the shell or an Escape that nothing else has used closes it.
 */
import { useLayoutEffect, useRef } from 'react'
import { setLibraryOpen } from '../../store/panels.ts'
import { useStore } from '../../store/state.ts'
import { useListener } from '../../utils/hooks/use-listener.ts'
import { hasOpenModal } from '../../utils/input/modal-stack.ts'
import { AppHeader } from './app-header.tsx'
import { ModeRail } from './mode-rail.tsx'
import { ShowControls } from './show-controls.tsx'
import { Workspace } from './workspace.tsx'

/**
 * Built once outside the component, so React sees the same element and does not draw the whole
 * frame again when only the shell's own store values change.
 */
const FRAME = (
  <>
    <AppHeader />
    <div className="flex min-h-0 flex-1">
      <ModeRail />
      <div className="isolate mr-(--shell-gap) mb-(--shell-gap) flex min-w-0 flex-1 flex-col overflow-clip rounded-card bg-surface ring ring-line">
        <Workspace />
        <ShowControls />
      </div>
    </div>
  </>
)

export function Shell() {
  const shellRef = useRef<HTMLDivElement>(null)
  const inLive = useStore((state) => state.workspace === 'live')
  useLayoutEffect(() => setLibraryOpen(!inLive), [inLive])

  // The floating library closes like a menu. What it has opened lies outside the shell, and keeps it open.
  const active = useStore((state) => state.libraryOpen && state.mode === 'show') && inLive
  function closeOnPress({ target }: PointerEvent) {
    if (!(target instanceof Element) || !shellRef.current?.contains(target)) return
    if (!target.closest('[data-library-pane], [data-library-rail]')) setLibraryOpen(false)
  }
  function closeOnEscape({ key, defaultPrevented, isComposing }: KeyboardEvent) {
    if (key === 'Escape' && !defaultPrevented && !isComposing && !hasOpenModal()) setLibraryOpen(false)
  }
  // Listening in the capture phase lets this see the press before a handler inside the frame can
  // stop it.
  useListener(document, 'pointerdown', closeOnPress, { active, capture: true })
  useListener(document, 'keydown', closeOnEscape, { active })

  return (
    <div ref={shellRef} className="flex h-full flex-col overflow-clip">
      {FRAME}
    </div>
  )
}
