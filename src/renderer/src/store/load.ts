import type { AppSettings } from '#core/settings/settings.ts'
import { skipOlderStates } from '#core/show/skip-older-states.ts'
import type { PresentationState } from '#core/show/state.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { onMeasureFontsLoaded } from '#render/text/measure.ts'
import { loadDecks } from './decks.ts'
import { finishFirstLoad } from './first-load.ts'
import { loadFonts, themeFontsReady } from './fonts.ts'
import { flushLayoutSave } from './layout.ts'
import { loadMacros } from './macros.ts'
import { loadMedia } from './media.ts'
import { setOutputs, setPresentationState, setRemoteStatus } from './mirrors.ts'
import { isSettingsSection, openSettings } from './panels.ts'
import { loadPresets } from './presets.ts'
import { loadProps } from './props.ts'
import { setSongsReadAhead, startPublishing, syncPlaylist } from './publish.ts'
import { flushRunningOrder } from './running-order.ts'
import { speak } from './settings.ts'
import { readSongs, reloadSongs } from './songs.ts'
import { FIRST_THEME_ID, getState, setState, type StoreState } from './state.ts'
import { markRead, wasRead } from './stored-lists.ts'
import { reportFailure } from './toasts.ts'

/** The state that the first load reads may arrive after a newer one was pushed. */
const mirrorState = skipOlderStates<PresentationState>(setPresentationState)

/** Call it before `loadData`, so that no change falls between the two. */
export function subscribeToMain(): void {
  const { api } = window
  api.onPresentationState(mirrorState)
  api.onOutputsChanged(setOutputs)
  api.onLibraryChanged(() => void reloadSongs())
  api.onOpenSettings((section) => {
    if (isSettingsSection(section)) openSettings(section)
  })
  api.outputsGet().then(setOutputs, (error: unknown) => console.error('Failed to load outputs:', error))
  onMeasureFontsLoaded(() => void syncPlaylist())
  // A request that is sent as late as "pagehide" may never arrive.
  window.addEventListener('beforeunload', flushLayoutSave)
  window.addEventListener('beforeunload', flushRunningOrder)
}

function settingsMirrors(settings: AppSettings): Partial<StoreState> {
  return {
    remotePort: settings.remotePort,
    clickToLive: settings.clickToLive,
    crossItemsOnNext: settings.crossItemsOnNext,
    standby: settings.standby,
    standbyOnLaunch: settings.standbyOnLaunch,
    transition: settings.transition,
    videoOnBlack: settings.videoOnBlack,
    ccliLicense: settings.ccliLicense,
    copyrightSlides: settings.copyrightSlides,
    uiTheme: settings.uiTheme,
    layout: settings.uiLayout,
    bibleSelection: settings.bibles,
    scriptureReference: settings.scriptureReference,
    midiBindings: settings.midiBindings,
  }
}

/** After a reload of the page the server still runs; starting it again would cut off every phone. */
async function resumeRemote({ remoteEnabled, remotePort }: AppSettings): Promise<void> {
  try {
    const running = await window.api.remoteStatus()
    const status = running.enabled || !remoteEnabled ? running : await window.api.remoteStart(remotePort)
    if (status.enabled) setRemoteStatus(status)
  } catch {
    // The remote's own controls show that it is off.
  }
}

/** The pushes that came before the running order could not select anything in it. */
function selectCuedItem(): void {
  const { presentation, serviceItems } = getState()
  const cues = [presentation.isLive ? presentation.program : null, presentation.preview]
  const cue = cues.find((ref) => serviceItems.some(({ id }) => id === ref?.itemId))
  if (cue) setState({ selectedItemId: cue.itemId })
}

/** Settles once the window speaks its language: the system's when the settings cannot be read. */
async function readSettings(): Promise<AppSettings> {
  // Also the likeliest choice, so it is fetched meanwhile.
  const system = speak(null)
  const settings = await window.api.getSettings().catch(async (error: unknown) => {
    await system
    throw error
  })
  await speak(settings.locale ?? null)
  return settings
}

async function loadAndPublish(painted: Promise<void>): Promise<AppSettings> {
  const { api } = window
  const spoken = readSettings()
  const fonts = loadFonts()
  const [settings, savedThemes, active, state, serviceItems] = await Promise.all([
    spoken,
    api.getThemes(),
    api.getActiveTheme(),
    api.presentationGetState(),
    api.getService(),
    // A failure, too, is told in the window's language.
  ]).finally(() => spoken)
  const presentationThemes = savedThemes.length > 0 ? savedThemes : DEFAULT_THEMES
  const theme = presentationThemes.find(({ id }) => id === active.id) ?? presentationThemes[0]
  const activeThemeId = theme?.id ?? FIRST_THEME_ID
  markRead('data')
  setState({
    ...settingsMirrors(settings),
    serviceItems,
    presentationThemes,
    activeThemeId,
    isLoading: false,
  })
  mirrorState(state)
  selectCuedItem()

  const cut = fonts.then(() => themeFontsReady(painted))
  const songs = api.getServiceSongExtras().then(setSongsReadAhead)
  const decks = loadDecks()
  for (const load of [loadPresets, loadProps, loadMacros]) void load()
  await Promise.all([songs, cut])
  // The main process may put the standby screen on air as soon as the first list arrives.
  if (settings.standby?.kind === 'deck') await decks
  if (savedThemes.length === 0) await api.saveThemes(DEFAULT_THEMES)
  if (!active.id) await api.saveActiveTheme(activeThemeId)
  await startPublishing()
  return settings
}

function reportLoadFailure(error: unknown): void {
  setState({ isLoading: false })
  reportFailure('Failed to load data:', error, 'errors.loadFailed')
}

/**
 * Never rejects. A running order that could not be read is neither published nor saved over. Cutting the pages keeps
 * the page busy, so it waits until the window is `painted`.
 */
export async function loadData(painted = Promise.resolve()): Promise<void> {
  const settings = await loadAndPublish(painted).catch(async (error: unknown) => {
    reportLoadFailure(error)
    // Unreadable songs or a full disk must not keep a running order that was read from the screens.
    if (wasRead('data')) await themeFontsReady().then(startPublishing)
  })
  finishFirstLoad()

  // The service can be run while a large library is still on its way.
  const remote = settings && resumeRemote(settings)
  const songs = readSongs().then(syncPlaylist, (error: unknown) => {
    // Without settings the failure has been reported already.
    if (settings) reportLoadFailure(error)
  })
  await Promise.all([loadMedia(), songs])
  setState({ songsLoading: false })
  // For whoever drives the window from outside.
  document.documentElement.dataset.loaded = ''
  await remote
}
