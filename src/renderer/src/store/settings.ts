/*
 * Puts a changed setting into the store first, so the window shows it at once, and then sends the
 * main process a partial save with that key alone. Settings that alter what the pages contain also
 * have the playlist published again, which takes no argument and so has to find the new value in
 * the store. The language takes longer: its choice is stored at once, while the locale in use
 * changes after its texts have loaded.
 */
import { type BibleSelection, normalizeBibleSelection } from '#core/bible/bible.ts'
import { resolveLocale, type UiLocale } from '#core/locale.ts'
import type { MidiBinding } from '#core/remote/midi-binding.ts'
import { sameValue } from '#core/same-value.ts'
import type { AppSettings } from '#core/settings/settings.ts'
import { loadMessages } from '#i18n/page-catalogues.ts'
import { persist } from './persist.ts'
import { syncPlaylist } from './publish.ts'
import { getState, setState, type StoreState, systemLocale } from './state.ts'
import { maySave } from './stored-lists.ts'
import { reportFailure } from './toasts.ts'

/**
 * `locale` is left out because the setting may be null for the system's language, while the
 * store's `locale` is always a resolved one; the choice itself is kept in `localeSetting`.
 */
type Mirrored = Exclude<keyof AppSettings & keyof StoreState, 'locale'>

/** Each save carries its own key only, so that two never overwrite each other. */
const setter =
  <Key extends Mirrored>(key: Key, { changesPages = false } = {}) =>
  (value: AppSettings[Key]): void => {
    setState({ [key]: value })
    void persist(window.api.saveSettings({ [key]: value }))
    if (changesPages) void syncPlaylist()
  }

export const setClickToLive = setter('clickToLive')
export const setCrossItemsOnNext = setter('crossItemsOnNext')
export const setStandby = setter('standby', { changesPages: true })
export const setStandbyOnLaunch = setter('standbyOnLaunch')
export const setTransition = setter('transition')
export const setVideoOnBlack = setter('videoOnBlack')
export const setCcliLicense = setter('ccliLicense', { changesPages: true })
export const setCopyrightSlides = setter('copyrightSlides', { changesPages: true })
export const setScriptureReference = setter('scriptureReference', { changesPages: true })
export const setUiTheme = setter('uiTheme')

/** Never rejects: without its texts the window stays in the language that it has. */
export async function speak(choice: UiLocale): Promise<void> {
  const locale = choice ? resolveLocale(choice) : systemLocale()
  setState({ localeSetting: choice })
  try {
    await loadMessages(locale)
    // Another choice may have been made during the load, and its texts may have arrived first; a
    // choice that is no longer the current one must not switch the window.
    if (getState().localeSetting === choice) setState({ locale })
  } catch (error) {
    reportFailure('Failed to load the language:', error, 'errors.loadFailed')
  }
}

export function setLocale(choice: UiLocale): void {
  // The copyright footers are worded in the window's language.
  void speak(choice).then(syncPlaylist)
  // Does not wait for the texts, so the choice is saved even when they fail to load.
  void persist(window.api.saveSettings({ locale: choice }))
}

export function setBibleSelection(selection: BibleSelection): void {
  const bibles = normalizeBibleSelection(selection)
  // Compared after normalizing, so a selection that comes down to the stored one causes no save.
  if (sameValue(bibles, getState().bibleSelection)) return
  setState({ bibleSelection: bibles })
  void persist(window.api.saveSettings({ bibles }))
}

export async function setMidiBindings(midiBindings: MidiBinding[]): Promise<void> {
  if (!maySave('data')) return
  setState({ midiBindings })
  try {
    await window.api.saveSettings({ midiBindings })
  } catch (error) {
    reportFailure('Failed to save MIDI bindings:', error, 'errors.saveFailed')
  }
}
