/*
 * Loads and saves the macro list, and runs a macro in the same queue as the other show commands,
 * so its steps never mix with a cue or a take. A refused run is told in a toast that names the
 * macro and the reason.
 */
import type { MacroDef } from '#core/show/macro.ts'
import type { PresentError, PresentResult } from '#core/show/result.ts'
import type { MessageKey } from '#i18n/index.ts'
import { inShowOrder, refusal } from './intents.ts'
import { getState, storeT } from './state.ts'
import { loadList, saveList } from './stored-lists.ts'
import { notify } from './toasts.ts'

const REASONS: Partial<Record<PresentError, MessageKey>> = {
  'no-second-display': 'live.noDisplay',
  'unknown-timer': 'macros.errors.timer',
  'nothing-in-preview': 'macros.errors.nothingInPreview',
}

export const loadMacros = (): Promise<void> =>
  loadList('macros', async () => ({ macros: await window.api.macrosGet() }))

export const saveMacros = (macros: MacroDef[]): Promise<boolean> =>
  saveList('macros', 'Failed to save macros:', 'macros.saveFailed', async () => ({
    macros: await window.api.macrosSave(macros),
  }))

export async function runMacro(id: string): Promise<PresentResult> {
  // A rejected call becomes an ordinary refusal, so callers get a result either way.
  // 'unknown-macro' has no entry in REASONS, so the toast gives the generic reason.
  const result = await inShowOrder(() => window.api.macroRun(id)).catch((error: unknown) => {
    console.error('Macro failed:', error)
    return refusal('unknown-macro')
  })
  if (!result.ok) {
    const t = storeT()
    const name = getState().macros.find((macro) => macro.id === id)?.name ?? ''
    notify(
      t('macros.stopped', { name, reason: t(REASONS[result.error] ?? 'macros.errors.generic') }),
      'error',
    )
  }
  return result
}
