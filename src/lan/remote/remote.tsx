/*
 * Frames the paired remote: header, open tab, transport bar, tab bar, and above them the action
 * sheet and toasts. Tab, sheet and show each live in a store of their own, so the parts do not
 * talk to each other directly. Mounting also starts the requests that keep the screen awake.
 */
import { useEffect } from 'react'
import { BRAND_ICON_URL } from '#core/brand/icon.ts'
import { StatusBadge } from '../shared/status-badge.tsx'
import { CommandButton } from './command-button.tsx'
import { cmd } from './commands.ts'
import { Icon } from './icon.tsx'
import { keepAwake } from './live/keep-awake.tsx'
import { LiveTab } from './live/live-tab.tsx'
import { noteTouch } from './reveal.ts'
import { ActionSheet } from './search/action-sheet.tsx'
import { SearchTab } from './search/search-tab.tsx'
import { closeSheet, useSheet } from './search/sheet.ts'
import { ServiceTab } from './service-tab.tsx'
import { cuedSlide, useLink, useShow } from './show.ts'
import { gotoTab, useTab } from './tabs.ts'
import { L } from './texts.ts'
import { Toast } from './toast.tsx'

/**
 * The labels are read once, as the module loads, so `L` must hold its texts by then.
 */
const TABS = [
  { name: 'live', icon: 'live', label: L.tabLive, Content: LiveTab },
  { name: 'service', icon: 'list', label: L.tabService, Content: ServiceTab },
  { name: 'search', icon: 'search', label: L.tabSearch, Content: SearchTab },
] as const

function Header() {
  const state = useShow((show) => show.state)
  const connected = useLink((link) => link.connected)
  // The title is split before each " · " and keeps it: "A · B" gives "A" and " · B", two spans
  // that can wrap apart.
  return (
    <header className="top">
      <img src={BRAND_ICON_URL} alt="" width={24} height={24} />
      <h1>
        {L.title.split(/(?= · )/).map((part) => (
          <span key={part}>{part}</span>
        ))}
      </h1>
      <StatusBadge texts={L} state={state} reconnecting={!connected} />
    </header>
  )
}

/**
 * Previous and next name no control, so quick taps each send a step. Take goes through
 * `CommandButton` and shares its busy name with the Enter key, so a double tap sends it once.
 */
function Transport() {
  const hasCue = useShow((show) => cuedSlide(show) !== null)
  return (
    <div className="transport">
      <button className="button" onClick={() => void cmd('prev')}>
        <Icon name="chevronLeft" />
        <span className="cut">{L.prev}</span>
      </button>
      <CommandButton command="take" className="button cue" disabled={!hasCue}>
        <Icon name="take" />
        <span>{L.take}</span>
      </CommandButton>
      <button className="button" onClick={() => void cmd('next')}>
        <span className="cut">{L.next}</span>
        <Icon name="chevronRight" />
      </button>
    </div>
  )
}

/** What a paired phone shows. Only the open tab is drawn. */
export function Remote() {
  // `visit` is part of the content's key, so a new number mounts the tab afresh even when its name
  // is the same.
  const { tab, visit } = useTab()
  const { sheet } = useSheet()
  const isLive = useShow(({ state }) => state.isLive)

  // The wake lock is asked for again whenever the page comes back into view. The sheet's store
  // outlives this component, so the cleanup closes it; otherwise it would still be open at the
  // next mount.
  useEffect(() => {
    const wake = () => void keepAwake()
    wake()
    document.addEventListener('visibilitychange', wake)
    return () => {
      document.removeEventListener('visibilitychange', wake)
      closeSheet()
    }
  }, [])

  // `inert` keeps focus and taps out of the shell while a sheet is open. The sheet and the toast
  // stand outside it and stay usable.
  return (
    <div className="remote" data-sheet={sheet !== null}>
      <div className="shell" inert={sheet !== null}>
        <Header />
        <main data-air={isLive} onTouchStart={noteTouch} onTouchMove={noteTouch} onWheel={noteTouch}>
          {TABS.map(({ name, Content }) => name === tab && <Content key={`${name} ${visit}`} />)}
        </main>
        <Transport />
        <nav>
          {TABS.map(({ name, icon, label }) => (
            <button key={name} aria-current={name === tab && 'page'} onClick={() => gotoTab(name)}>
              <Icon name={icon} size={20} />
              <span className="cut">{label}</span>
            </button>
          ))}
        </nav>
      </div>
      {sheet && <ActionSheet sheet={sheet} />}
      <Toast />
    </div>
  )
}
