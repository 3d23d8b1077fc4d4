/*
 * Draws the top bar of the window: brand, workspace switch, search button and the output status,
 * followed by a slotted tool and the shortcuts popover. The workspace and the status are read from
 * the store, each in its own component, so a change there does not render the whole header again.
 * The side padding keeps the content clear of the system's window buttons. Where the title bar
 * variables are not set, the right side comes to 138 + 12 = 150 px. Controls opt out of the drag
 * region with `no-drag`, without which a press on them would move the window.
 */
import { useT } from '../../i18n.tsx'
import { setPaletteOpen, setWorkspace } from '../../store/panels.ts'
import { useStore } from '../../store/state.ts'
import { Badge, BrandMark, Dot, Icon, IS_MAC, Kbd, Segmented } from '../../ui/index.ts'
import { useMediaQuery } from '../../utils/hooks/use-media-query.ts'
import { SHORTCUT_KEYS } from '../../utils/input/shortcuts.ts'
import { Overlay } from './guards.tsx'
import { ShortcutsPopover } from './shortcuts-popover.tsx'
import { useSlots } from './slots.ts'

/**
 * Up to this width the switch shows icons alone. Its labels are still passed on with the options.
 */
const COMPACT_SWITCH = '(max-width: 1199px)'

/** Clear of the traffic lights. */
const MAC_PADDING = { paddingLeft: 92, paddingRight: 12 }
/** Clear of the window's three buttons, which are 138 px wide where the page is not told. */
const OVERLAY_PADDING = {
  paddingLeft: 16,
  paddingRight:
    'calc(100% - env(titlebar-area-x, 0px) - env(titlebar-area-width, calc(100% - 138px)) + 12px)',
}

function Wordmark({ name }: { name: string }) {
  // Only the first word is set in bold. The rest is cut by length and so keeps its leading space:
  // "Blue Door" becomes "Blue" and " Door". A name without a space is bold as a whole.
  const [first = ''] = name.split(' ', 1)
  return (
    <span aria-hidden className="font-brand font-semibold tracking-[0.02em] text-ink-3 uppercase">
      <b className="font-[800] text-ink">{first}</b>
      {name.slice(first.length)}
    </span>
  )
}

function WorkspaceSwitch() {
  const t = useT()
  const workspace = useStore((state) => state.workspace)
  const iconOnly = useMediaQuery(COMPACT_SWITCH)
  return (
    <Segmented
      size="sm"
      className="no-drag"
      ariaLabel={t('workspace.label')}
      value={workspace}
      onChange={setWorkspace}
      options={[
        { value: 'prepare', label: t('workspace.prepare'), icon: 'edit', iconOnly },
        { value: 'live', label: t('workspace.live'), icon: 'cast', iconOnly },
      ]}
    />
  )
}

function HeaderSearch() {
  const t = useT()
  return (
    <button
      type="button"
      aria-label={t('shell.searchLabel')}
      aria-keyshortcuts="Meta+K Control+K"
      aria-haspopup="dialog"
      className="flex h-8 w-full max-w-110 min-w-0 items-center gap-2 rounded-field border bg-surface pr-1.75 pl-2.5 text-caption text-ink-3 transition no-drag hover:border-line-strong hover:text-ink"
      onClick={() => setPaletteOpen(true)}
    >
      <Icon name="search" size={14} />
      <span className="flex-1 truncate text-left">{t('shell.searchPlaceholder')}</span>
      <Kbd keys={SHORTCUT_KEYS.search} className="max-[1200px]:hidden" />
    </button>
  )
}

/**
 * The keys are the results of the selector in StatusPill, so a new status has to be added in both
 * places.
 */
const STATUS = {
  black: { text: 'app.statusBlack', look: 'text-ink' },
  live: { text: 'app.statusLive', look: 'bg-live text-on-solid' },
  off: { text: 'app.statusOffline', look: 'bg-surface-2 text-ink-3' },
} as const

function StatusPill() {
  const t = useT()
  // Black goes before live, so a blacked-out show reads as black even while it is live. The
  // selector returns a plain string, and the pill renders again only when that string changes.
  const status = useStore(({ isBlack, isLive }) => (isBlack ? 'black' : isLive ? 'live' : 'off'))
  return (
    <div role="status" aria-live="polite" className="flex">
      <span className="sr-only">{`${t('shell.outputStatus')} `}</span>
      <Badge size="md" caps className={STATUS[status].look}>
        {status !== 'off' && <Dot tone="neutral" pulse={status === 'live'} className="bg-current" />}
        {t(STATUS[status].text)}
      </Badge>
    </div>
  )
}

/** Also the window's title bar: whatever is not a control drags the window. */
export function AppHeader() {
  const t = useT()
  // Overlay renders nothing when no tool is given, so the slot may stay empty.
  const { headerTool } = useSlots()
  return (
    <header
      style={IS_MAC ? MAC_PADDING : OVERLAY_PADDING}
      className="flex h-(--h-title-bar) shrink-0 items-center gap-3 [app-region:drag]"
    >
      <div className="mr-2 flex min-w-0 items-center gap-4">
        <span className="grid w-8 shrink-0 place-items-center">
          <BrandMark size={22} />
        </span>
        <h1 aria-label={t('shell.appName')} className="truncate">
          <Wordmark name={t('shell.appName')} />
        </h1>
      </div>
      <WorkspaceSwitch />
      <div className="mx-2 flex min-w-9 flex-1 justify-center">
        <HeaderSearch />
      </div>
      <div className="flex shrink-0 items-center gap-2 no-drag">
        <StatusPill />
        <span aria-hidden className="h-5 w-px bg-line" />
        <Overlay view={headerTool} />
        <ShortcutsPopover />
      </div>
    </header>
  )
}
