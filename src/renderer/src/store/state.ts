// The window's one store holds data only. The actions are plain functions in the files beside this one.
import { create } from 'zustand'
import type { BibleSelection } from '#core/bible/bible.ts'
import { CANVAS_HEIGHT, CANVAS_WIDTH } from '#core/canvas.ts'
import type { SlideDeck } from '#core/decks/deck.ts'
import type { MediaRecord } from '#core/library/media.ts'
import { type Locale, resolveLocale, type UiLocale } from '#core/locale.ts'
import type { OutputsSnapshot } from '#core/outputs/status.ts'
import { oneOf } from '#core/parse.ts'
import type { MidiBinding } from '#core/remote/midi-binding.ts'
import { DEFAULT_REMOTE_PORT } from '#core/remote/server.ts'
import type { PlaylistItem } from '#core/running-order/playlist.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { StandbySource } from '#core/running-order/standby.ts'
import type { UiTheme } from '#core/settings/settings.ts'
import { DEFAULT_UI_LAYOUT, type UiLayout } from '#core/settings/ui-layout.ts'
import type { MacroDef } from '#core/show/macro.ts'
import type { PropDef } from '#core/show/prop.ts'
import { emptyPresentationState, type PresentationState, type VideoOnBlack } from '#core/show/state.ts'
import { DEFAULT_TRANSITION, type Transition } from '#core/show/transition.ts'
import { type CopyrightSlides, DEFAULT_COPYRIGHT_SLIDES } from '#core/songs/copyright.ts'
import type { Song } from '#core/songs/song.ts'
import type { CustomFont } from '#core/themes/custom-font.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import type { MessagePreset, TimerPreset } from '#core/timers/presets.ts'
import type { Timer } from '#core/timers/timer.ts'
import { loadedMessages } from '#i18n/page-catalogues.ts'
import { createTranslator, type Translator } from '#i18n/translator.ts'
import { recall } from '../utils/remembered.ts'

export type AppMode = 'show' | 'themes'

export const WORKSPACES = ['prepare', 'live'] as const
export type Workspace = (typeof WORKSPACES)[number]
export const WORKSPACE_KEY = 'orvanta.workspace'

/** In the order of the rail. */
export const LIBRARY_TABS = [
  'songs',
  'bible',
  'decks',
  'media',
  'audio',
  'props',
  'messages',
  'timers',
  'macros',
] as const
export type LibraryTab = (typeof LIBRARY_TABS)[number]
export const LIBRARY_TAB_KEY = 'orvanta.libraryTab'

export const SETTINGS_SECTIONS = [
  'language',
  'appearance',
  'fonts',
  'projection',
  'bible',
  'ccli',
  'remote',
  'control',
  'calvesta',
  'migration',
  'updates',
] as const
export type SettingsSection = (typeof SETTINGS_SECTIONS)[number]

export type ToastTone = 'info' | 'success' | 'error'

export interface ToastOptions {
  description?: string
  action?: { label: string; onClick: () => void }
  /** In milliseconds. */
  duration?: number
}

export interface Toast extends ToastOptions {
  id: number
  message: string
  tone: ToastTone
  duration: number
}

export interface StoreState {
  /** Until the running order, the themes and the settings are read. */
  isLoading: boolean
  /** A large song library arrives later than the rest. */
  songsLoading: boolean
  mediaLoading: boolean

  songs: Song[]
  decks: SlideDeck[]
  /** Newest first. */
  mediaItems: MediaRecord[]
  timerPresets: TimerPreset[]
  messagePresets: MessagePreset[]
  props: PropDef[]
  macros: MacroDef[]
  customFonts: CustomFont[]
  presentationThemes: readonly PresentationTheme[]
  activeThemeId: string
  /** Each increase makes the Bible lists read again. */
  bibleListVersion: number

  /** The running order as stored. */
  serviceItems: ServiceItem[]
  /** The running order as pages, the standby item last. An entry that did not change stays the same object. */
  playlist: PlaylistItem[]
  selectedItemId: string | null
  /** A library item that the slide grid shows without adding it to the running order. */
  previewItem: ServiceItem | null

  /** A new object at every push: select its parts, never the whole. */
  presentation: PresentationState
  isLive: boolean
  isBlack: boolean
  timers: Timer[]
  stageMessage: string | null
  outputs: OutputsSnapshot | null
  /** Shapes the preview boxes only; pages are always cut for the canvas. */
  outputAspectRatio: number
  remoteEnabled: boolean
  remotePort: number
  remoteUrls: string[]

  clickToLive: boolean
  crossItemsOnNext: boolean
  standby: StandbySource | null
  standbyOnLaunch: boolean
  /** The setting. `presentation.transition` may be the program item's own. */
  transition: Transition
  videoOnBlack: VideoOnBlack
  /** Follows `localeSetting` as soon as that language's texts are loaded. */
  locale: Locale
  localeSetting: UiLocale
  ccliLicense: string
  copyrightSlides: CopyrightSlides
  uiTheme: UiTheme
  layout: UiLayout
  bibleSelection: BibleSelection
  scriptureReference: boolean
  midiBindings: MidiBinding[]

  mode: AppMode
  workspace: Workspace
  libraryTab: LibraryTab
  libraryOpen: boolean
  /** Each increase asks the library column to focus its search field. */
  librarySearchRequest: number
  toasts: Toast[]
  songEditorOpen: boolean
  /** Null for a new song; likewise for themes and decks. */
  songEditorId: string | null
  themeEditorOpen: boolean
  themeEditorId: string | null
  deckEditorOpen: boolean
  deckEditorId: string | null
  deckEditorSlideId: string | null
  deckEditorTarget: 'append' | null
  pdfImportOpen: boolean
  pdfImportAppend: boolean
  slidePreviewOpen: boolean
  settingsOpen: boolean
  /** Null opens the dialog where it was. */
  settingsSection: SettingsSection | null
  calvestaPanelOpen: boolean
  calvestaNotice: string | null
  outputsPanelOpen: boolean
  paletteOpen: boolean
}

export const FIRST_THEME_ID = DEFAULT_THEMES[0]?.id ?? ''

export const systemLocale = (): Locale => resolveLocale(globalThis.navigator?.language)

const presentation = emptyPresentationState()

export const useStore = create<StoreState>(() => ({
  isLoading: true,
  songsLoading: true,
  mediaLoading: true,

  songs: [],
  decks: [],
  mediaItems: [],
  timerPresets: [],
  messagePresets: [],
  props: [],
  macros: [],
  customFonts: [],
  presentationThemes: DEFAULT_THEMES,
  activeThemeId: FIRST_THEME_ID,
  bibleListVersion: 0,

  serviceItems: [],
  playlist: [],
  selectedItemId: null,
  previewItem: null,

  presentation,
  isLive: false,
  isBlack: false,
  timers: presentation.timers,
  stageMessage: null,
  outputs: null,
  outputAspectRatio: CANVAS_WIDTH / CANVAS_HEIGHT,
  remoteEnabled: false,
  remotePort: DEFAULT_REMOTE_PORT,
  remoteUrls: [],

  clickToLive: false,
  crossItemsOnNext: false,
  standby: null,
  standbyOnLaunch: false,
  transition: DEFAULT_TRANSITION,
  videoOnBlack: 'pause',
  locale: 'en',
  localeSetting: null,
  ccliLicense: '',
  copyrightSlides: DEFAULT_COPYRIGHT_SLIDES,
  uiTheme: 'system',
  layout: DEFAULT_UI_LAYOUT,
  bibleSelection: { primary: null, secondary: null },
  scriptureReference: true,
  midiBindings: [],

  mode: 'show',
  workspace: oneOf(WORKSPACES, recall(WORKSPACE_KEY), 'prepare'),
  libraryTab: oneOf(LIBRARY_TABS, recall(LIBRARY_TAB_KEY), 'songs'),
  libraryOpen: true,
  librarySearchRequest: 0,
  toasts: [],
  songEditorOpen: false,
  songEditorId: null,
  themeEditorOpen: false,
  themeEditorId: null,
  deckEditorOpen: false,
  deckEditorId: null,
  deckEditorSlideId: null,
  deckEditorTarget: null,
  pdfImportOpen: false,
  pdfImportAppend: false,
  slidePreviewOpen: false,
  settingsOpen: false,
  settingsSection: null,
  calvestaPanelOpen: false,
  calvestaNotice: null,
  outputsPanelOpen: false,
  paletteOpen: false,
}))

export const { getState, setState } = useStore

const translators: Partial<Record<Locale, Translator>> = {}

/** For code outside components. */
export function storeT(): Translator {
  const { locale } = getState()
  return (translators[locale] ??= createTranslator(locale, loadedMessages(locale)))
}
