import type { PresentationTheme } from '#core/themes/theme.ts'
import { mergeById } from '../utils/data/by-id.ts'
import { persist } from './persist.ts'
import { syncPlaylist } from './publish.ts'
import { FIRST_THEME_ID, getState, setState } from './state.ts'
import { maySave } from './stored-lists.ts'

/** Asked before the editor drops its edits for another theme. */
export type ThemeEditorGuard = () => boolean | Promise<boolean>

let editorGuard: ThemeEditorGuard | null = null

/** True once it is stored. After a failure the theme stays on screen, and saving it again adds no second one. */
export async function updatePresentationTheme(theme: PresentationTheme): Promise<boolean> {
  if (!maySave('data')) return false
  const presentationThemes = mergeById(getState().presentationThemes, [theme])
  setState({ presentationThemes })
  const saved = persist(window.api.saveThemes(presentationThemes))
  void syncPlaylist()
  return saved
}

export const addPresentationTheme = updatePresentationTheme

export async function setActiveTheme(activeThemeId: string): Promise<boolean> {
  if (!maySave('data')) return false
  setState({ activeThemeId })
  const saved = persist(window.api.saveActiveTheme(activeThemeId))
  void syncPlaylist()
  return saved
}

export async function deletePresentationTheme(id: string): Promise<boolean> {
  if (!maySave('data')) return false
  const state = getState()
  const presentationThemes = state.presentationThemes.filter((theme) => theme.id !== id)
  const activeThemeId =
    state.activeThemeId === id ? (presentationThemes[0]?.id ?? FIRST_THEME_ID) : state.activeThemeId
  setState({ presentationThemes, activeThemeId })
  const saved = persist(window.api.saveThemes(presentationThemes))
  void setActiveTheme(activeThemeId)
  return saved
}

/** Null opens it on a new theme. */
export function openThemeEditor(id: string | null): void {
  const { themeEditorOpen, themeEditorId } = getState()
  const open = (allowed: boolean) => {
    if (allowed) setState({ mode: 'themes', themeEditorOpen: true, themeEditorId: id })
  }
  const answer = themeEditorOpen && themeEditorId !== id && editorGuard ? editorGuard() : true
  if (typeof answer === 'boolean') open(answer)
  else void answer.then(open)
}

/** Does not ask the guard: the editor asks before it closes itself. */
export const closeThemeEditor = (): void => setState({ themeEditorOpen: false, themeEditorId: null })

export function registerThemeEditorGuard(guard: ThemeEditorGuard): () => void {
  editorGuard = guard
  return () => {
    if (editorGuard === guard) editorGuard = null
  }
}
