/*
 * Draws the rail at the window's edge: the library sections, the themes mode, slotted tools and
 * the settings button. Each section button reads its own active state and badge from the store, so
 * a running timer or a new message renders only the buttons concerned. Key presses bubble up to
 * the nav, where one handler moves the focus among the elements marked as rail items, including
 * the tools when they use RailButton.
 */
import type { KeyboardEvent } from 'react'
import { useT } from '../../i18n.tsx'
import { openSettings, setLibraryOpen, setLibraryTab, setMode } from '../../store/panels.ts'
import { LIBRARY_TABS, type LibraryTab, type StoreState, useStore } from '../../store/state.ts'
import { type IconName, roveFocusFromMember } from '../../ui/index.ts'
import { useAudio } from '../../utils/audio-player/index.ts'
import { widgetOwnsNavKeys } from '../../utils/input/focus-modality.ts'
import { UPDATES_BUTTON_ID, useUpdaterStatus } from '../updates/use-updater-status.ts'
import { Overlay } from './guards.tsx'
import { RailButton } from './rail-button.tsx'
import { RAIL_TOOLS, useSlots } from './slots.ts'

/**
 * Typed as a Record, so a new library tab does not compile without an entry here. A count is
 * optional and feeds the badge.
 */
const SECTIONS: Record<LibraryTab, { icon: IconName; count?: (state: StoreState) => number }> = {
  songs: { icon: 'music' },
  bible: { icon: 'book' },
  decks: { icon: 'slides' },
  media: { icon: 'image' },
  audio: { icon: 'audio' },
  props: { icon: 'layers', count: ({ presentation }) => presentation.layers.props?.ids.length ?? 0 },
  messages: {
    icon: 'message',
    // Counts the message layer and the stage message, giving 0, 1 or 2.
    count: ({ presentation, stageMessage }) =>
      [presentation.layers.message, stageMessage].filter(Boolean).length,
  },
  timers: { icon: 'timer', count: ({ timers }) => timers.filter(({ running }) => running).length },
  macros: { icon: 'zap' },
}

function moveFocus(event: KeyboardEvent) {
  // Focus moves only when the focused widget owns the navigation keys; otherwise they are left for
  // the show's shortcuts.
  if (widgetOwnsNavKeys(event.target)) roveFocusFromMember(event, '[data-rail-item]')
}

function SectionButton({ tab }: { tab: LibraryTab }) {
  const t = useT()
  const { icon, count } = SECTIONS[tab]
  // All three must hold: the chosen tab stays in the store while the drawer is closed or the
  // themes are shown, and its button must not look active then.
  const active = useStore(
    ({ mode, libraryOpen, libraryTab }) => mode === 'show' && libraryOpen && libraryTab === tab,
  )
  // Returns a number, not a list, so the button renders again only when the count itself changes.
  // Sections without a count give undefined, which RailButton turns into 0.
  const badge = useStore((state) => count?.(state))
  // False for each tab but audio, so the other buttons are not rendered when playback starts or
  // stops.
  const playing = useAudio((audio) => tab === 'audio' && audio.playing)
  return (
    <RailButton
      icon={icon}
      label={t(`libraryDrawer.tabs.${tab}`)}
      caption={t(`rail.${tab}`)}
      active={active}
      badge={badge}
      dot={playing && 'bg-frame-ink'}
      dotPulse
      onClick={() => (active ? setLibraryOpen(false) : setLibraryTab(tab))}
    />
  )
}

function SettingsButton() {
  const t = useT()
  // A downloaded update changes three things: the dot, the tooltip, and the section the settings
  // open at. Without one the tooltip is undefined, and RailButton shows its label instead.
  const updateReady = useUpdaterStatus()?.state === 'downloaded'
  return (
    <RailButton
      id={UPDATES_BUTTON_ID}
      icon="settings"
      label={t('settings.button')}
      tooltip={updateReady ? `${t('settings.button')} · ${t('update.title')}` : undefined}
      dot={updateReady && 'bg-frame-ink'}
      aria-haspopup="dialog"
      onClick={() => openSettings(updateReady ? 'updates' : undefined)}
    />
  )
}

export function ModeRail() {
  const t = useT()
  // A tool without a view renders nothing, and one that throws leaves the rest of the rail in
  // place.
  const { railTools } = useSlots()
  const inThemes = useStore((state) => state.mode === 'themes')
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- the keys come up from its buttons
    <nav
      aria-label={t('shell.modes')}
      data-library-rail
      className="flex w-(--w-rail) shrink-0 flex-col pb-(--shell-gap)"
      onKeyDown={moveFocus}
    >
      <div className="flex min-h-0 flex-1 scrollbar-none flex-col items-center gap-0.5 overflow-y-auto pt-0.5">
        {LIBRARY_TABS.map((tab) => (
          <SectionButton key={tab} tab={tab} />
        ))}
        <span aria-hidden className="my-1.25 h-px w-5 shrink-0 bg-line" />
        <RailButton
          icon="palette"
          label={t('shell.modeThemes')}
          caption={t('rail.themes')}
          active={inThemes}
          onClick={() => setMode('themes')}
        />
      </div>
      <div className="mx-3 flex shrink-0 flex-col items-center gap-0.5 border-t pt-1.5">
        {RAIL_TOOLS.map((tool) => (
          <Overlay key={tool} view={railTools?.[tool]} />
        ))}
        <SettingsButton />
      </div>
    </nav>
  )
}
