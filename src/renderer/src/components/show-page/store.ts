import { create } from 'zustand'
import type { OutputsSnapshot } from '#core/outputs/status.ts'
import type { PlaylistItem, SlideRef } from '#core/playlist.ts'
import { sameValue } from '#core/same-value.ts'
import type { UiTheme } from '#core/settings.ts'
import type { Intent } from '#core/show/intent.ts'
import { emptyPresentationState, type PresentationState } from '#core/show/state.ts'
import type { MessageKey } from '#i18n/index.ts'
import { clockOffsetFrom } from '#render/clock.ts'
import { onMeasureFontsLoaded } from '#render/text/measure.ts'
import { type Library, loadLibrary, playlistOf } from './library.ts'

interface ShowStore {
  library: Library | null
  /** What the main process has accepted: only these page numbers mean anything to it. */
  playlist: PlaylistItem[] | null
  state: PresentationState
  clockOffset: number
  outputs: OutputsSnapshot | null
  problem: MessageKey | null
}

export const useShow = create<ShowStore>(() => ({
  library: null,
  playlist: null,
  state: emptyPresentationState(),
  clockOffset: 0,
  outputs: null,
  problem: null,
}))

const { setState, getState } = useShow

const report = (problem: MessageKey) => (error: unknown) => {
  console.error(error)
  setState({ problem })
}

export function send(intent: Intent): void {
  window.api.presentationIntent(intent).then((result) => {
    setState({ problem: !result.ok && result.error === 'no-second-display' ? 'live.noDisplay' : null })
  }, report('errors.actionFailed'))
}

export const cue = (ref: SlideRef): void => send({ type: 'selectPreview', ...ref })

/** Going live alone would bring back the slide that was last on air. */
export function takeCue(): void {
  send({ type: 'take' })
  if (!getState().state.isLive) send({ type: 'goLive' })
}

/** Before anything was picked, the show starts with its first slide. */
export function takeOrStart(): void {
  const { state, playlist } = getState()
  const first = playlist?.find((item) => !item.standby && item.slides.length > 0)
  if (first && !state.preview && !state.program) cue({ itemId: first.id, slideIndex: 0 })
  send({ type: state.isLive ? 'take' : 'goLive' })
}

async function publish(library: Library): Promise<void> {
  const playlist = playlistOf(library)
  if (sameValue(playlist, getState().playlist)) return
  await window.api.presentationSetPlaylist(playlist)
  setState({ playlist })
}

function applyUiTheme(theme: UiTheme): void {
  const light = matchMedia('(prefers-color-scheme: light)')
  const follow = () => (document.documentElement.dataset.theme = light.matches ? 'light' : 'dark')
  if (theme !== 'system') return void (document.documentElement.dataset.theme = theme)
  follow()
  light.addEventListener('change', follow)
}

async function load(): Promise<void> {
  const library = await loadLibrary()
  applyUiTheme(library.settings.uiTheme)
  setState({ library })

  // Measuring asks for the theme fonts. Pages broken with a fallback face would be renumbered a moment later.
  playlistOf(library)
  await document.fonts.ready
  const republish = () => publish(library).catch(report('errors.playlistFailed'))
  onMeasureFontsLoaded(() => void republish())
  await republish()
  setState({ outputs: await window.api.outputsGet() })
}

/** Subscribes first and asks afterwards, so that no change falls in between. */
export function connect(): void {
  const receive = (state: PresentationState) => setState({ state, clockOffset: clockOffsetFrom(state.now) })
  window.api.onPresentationState(receive)
  window.api.onOutputsChanged((outputs) => setState({ outputs }))
  Promise.all([window.api.presentationGetState().then(receive), load()]).catch(report('errors.loadFailed'))
}
