/*
 * Shows the library's sections one at a time, following the store's current tab. Every tab has its
 * section in the page, hidden or not, and the bodies come from the shell's slots. A request to
 * search, also from the store, moves the focus to the visible section's search field, changing the
 * tab first if that one has none.
 */
import { memo, useEffect, useId, useRef } from 'react'
import { useT } from '../../i18n.tsx'
import { setLibraryTab } from '../../store/panels.ts'
import { LIBRARY_TABS, type LibraryTab, useStore } from '../../store/state.ts'
import { useActivated } from '../../ui/index.ts'
import { useSlots } from '../shell/slots.ts'
import { LIBRARY_TAB_LABELS } from './library-header.tsx'

const NO_SEARCH: readonly LibraryTab[] = ['props', 'messages', 'timers', 'macros']

const sectionId = (baseId: string, tab: LibraryTab) => `${baseId}-panel-${tab}`

interface SectionProps {
  id: string
  tab: LibraryTab
  visible: boolean
}

/** The body is made when it is first shown and then kept, with its search and its picks. */
const Section = memo(function Section({ id, tab, visible }: SectionProps) {
  const t = useT()
  // A tab without a registered body gives an empty section.
  const Body = useSlots().librarySections?.[tab]
  const shownOnce = useActivated(visible)
  return (
    <section
      id={id}
      aria-label={t(LIBRARY_TAB_LABELS[tab])}
      hidden={!visible}
      className="flex h-full min-h-0 animate-fade-in flex-col"
    >
      {shownOnce && Body && <Body />}
    </section>
  )
})

function useSearchRequests(baseId: string, tab: LibraryTab): void {
  const request = useStore((state) => state.librarySearchRequest)
  // Starts at the current value, so a request made before mounting is not answered.
  const answered = useRef(request)
  useEffect(() => {
    if (request === answered.current) return undefined
    // The request stays unanswered here; the new tab runs the effect again, and that run sets the
    // focus.
    if (NO_SEARCH.includes(tab)) return setLibraryTab('songs')
    answered.current = request
    // A frame later: the palette that asked is still giving the focus back.
    const frame = requestAnimationFrame(() => {
      const section = document.getElementById(sectionId(baseId, tab))
      const field = section?.querySelector<HTMLInputElement>('input[type="search"]:enabled')
      field?.focus()
      field?.select()
    })
    return () => cancelAnimationFrame(frame)
  }, [request, baseId, tab])
}

export const LibraryDrawer = memo(function LibraryDrawer() {
  const baseId = useId()
  const visibleTab = useStore((state) => state.libraryTab)
  useSearchRequests(baseId, visibleTab)
  return (
    <div className="h-full min-h-0 min-w-0 bg-surface">
      {LIBRARY_TABS.map((tab) => (
        <Section key={tab} id={sectionId(baseId, tab)} tab={tab} visible={tab === visibleTab} />
      ))}
    </div>
  )
})
