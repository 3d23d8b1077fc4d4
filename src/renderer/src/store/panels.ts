/*
 * Holds the actions that open, close and switch the window's panels, editors and modes. They write
 * plain flags to the store and call nothing in the main process. What an editor opens on is set in
 * the same update as its open flag and reset on closing, so a later opening does not inherit it.
 * The workspace and the library tab are also remembered outside the store.
 */
import { isOneOf } from '#core/parse.ts'
import { remember } from '../utils/remembered.ts'
import {
  type AppMode,
  LIBRARY_TAB_KEY,
  type LibraryTab,
  SETTINGS_SECTIONS,
  type SettingsSection,
  setState,
  type Workspace,
  WORKSPACE_KEY,
} from './state.ts'

export const setMode = (mode: AppMode): void => setState({ mode })

export function setWorkspace(workspace: Workspace): void {
  setState({ mode: 'show', workspace })
  remember(WORKSPACE_KEY, workspace)
}

export const setLibraryOpen = (libraryOpen: boolean): void => setState({ libraryOpen })

export function setLibraryTab(libraryTab: LibraryTab): void {
  setState({ mode: 'show', libraryTab, libraryOpen: true })
  remember(LIBRARY_TAB_KEY, libraryTab)
}

/**
 * A counter rather than a flag: a second request while the library is already open still changes
 * the state, from 1 to 2 for example.
 */
export const requestLibrarySearch = (): void =>
  setState((state) => ({
    mode: 'show',
    libraryOpen: true,
    librarySearchRequest: state.librarySearchRequest + 1,
  }))

/** For Bibles that were added or removed: every list of them reads again. */
export const bibleListChanged = (): void =>
  setState((state) => ({ bibleListVersion: state.bibleListVersion + 1 }))

export const setPaletteOpen = (paletteOpen: boolean): void => setState({ paletteOpen })
export const setOutputsPanelOpen = (outputsPanelOpen: boolean): void => setState({ outputsPanelOpen })

/**
 * Narrows a value that comes from outside, such as the section the main process asks for, before
 * it reaches `openSettings`.
 */
export const isSettingsSection = (value: unknown): value is SettingsSection =>
  isOneOf(SETTINGS_SECTIONS, value)

export const openSettings = (section?: SettingsSection): void =>
  setState({ settingsOpen: true, settingsSection: section ?? null })
export const closeSettings = (): void => setState({ settingsOpen: false, settingsSection: null })

export const openCalvestaPanel = (notice: string | null = null): void =>
  setState({ calvestaPanelOpen: true, calvestaNotice: notice })
export const closeCalvestaPanel = (): void => setState({ calvestaPanelOpen: false, calvestaNotice: null })

export const openSlidePreview = (): void => setState({ slidePreviewOpen: true })
export const closeSlidePreview = (): void => setState({ slidePreviewOpen: false })

/** Null opens it on a new song. */
export const openSongEditor = (id: string | null = null): void =>
  setState({ songEditorOpen: true, songEditorId: id })
export const closeSongEditor = (): void => setState({ songEditorOpen: false, songEditorId: null })

/**
 * `slideId` names a slide within the deck, and `append` sets the target to 'append'. Both fall
 * back to null when left out, which clears what an earlier call had set.
 */
export function openDeckEditor(
  id: string | null,
  { slideId = null, append = false }: { slideId?: string | null; append?: boolean } = {},
): void {
  setState({
    deckEditorOpen: true,
    deckEditorId: id,
    deckEditorSlideId: slideId,
    deckEditorTarget: append ? 'append' : null,
  })
}

export const closeDeckEditor = (): void =>
  setState({ deckEditorOpen: false, deckEditorId: null, deckEditorSlideId: null, deckEditorTarget: null })

export const openPdfImport = (append = false): void =>
  setState({ pdfImportOpen: true, pdfImportAppend: append })
export const closePdfImport = (): void => setState({ pdfImportOpen: false, pdfImportAppend: false })
