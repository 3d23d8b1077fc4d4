// For the Themes view and the header's selector. Each reads the store when it runs, and speaks once the save has answered.
import type { PresentationTheme } from '#core/themes/theme.ts'
import { getState, storeT } from '../../store/state.ts'
import {
  addPresentationTheme,
  deletePresentationTheme,
  openThemeEditor,
  setActiveTheme,
} from '../../store/themes.ts'
import { notify, offerUndo } from '../../store/toasts.ts'
import type { ConfirmFn } from '../../ui/index.ts'
import { confirmDelete } from '../library/row-entries.ts'
import { isBuiltInTheme, makeThemeId } from './theme-ids.ts'

export const storedTheme = (id: string | null): PresentationTheme | undefined =>
  getState().presentationThemes.find((theme) => theme.id === id)

export const createTheme = (): void => openThemeEditor(null)

export async function activateTheme({ id, name }: PresentationTheme): Promise<void> {
  // Choosing the active theme again saves nothing and shows no message.
  if (id === getState().activeThemeId) return
  if (await setActiveTheme(id)) notify(storeT()('themes.activated', { name }), 'success')
}

export async function duplicateTheme(theme: PresentationTheme): Promise<void> {
  const t = storeT()
  // The new id and name come after the spread, so they replace those of the original.
  const copy = { ...theme, id: makeThemeId(), name: t('themes.copyName', { name: theme.name }) }
  if (!(await addPresentationTheme(copy))) return
  // Opens the copy by its id, which is the reason for making the id here.
  const action = { label: t('themes.edit'), onClick: () => openThemeEditor(copy.id) }
  notify(t('themes.duplicated'), 'success', { action })
}

export async function askAndDeleteTheme(confirm: ConfirmFn, theme: PresentationTheme): Promise<void> {
  // Built-in themes cannot be deleted this way; the call ends before any question is asked.
  if (isBuiltInTheme(theme)) return
  const t = storeT()
  // Items that use the theme do not prevent the deletion; their number just changes the wording of
  // the question.
  const count = getState().serviceItems.filter(({ themeId }) => themeId === theme.id).length
  const body = count > 0 ? t('themes.deleteBodyUsed', { count }) : t('themes.deleteBody')
  if (!(await confirmDelete(t, confirm, theme.name, body))) return

  // Read before the deletion, because afterwards the store may name another active theme.
  const wasActive = getState().activeThemeId === theme.id
  if (!(await deletePresentationTheme(theme.id))) return
  function undo() {
    // A theme with this id is there again, so adding it would make a duplicate.
    if (storedTheme(theme.id)) return
    // Puts back the theme as it was passed in, under its old id.
    void addPresentationTheme(theme)
    if (wasActive) void setActiveTheme(theme.id)
  }
  offerUndo(t('themes.deleted'), undo)
}
