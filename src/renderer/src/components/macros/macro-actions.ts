/*
 * Holds the operations on the stored list of macros: making an empty one, saving and duplicating.
 * All writes go through one list editor, which reads the current list from the store and saves
 * through saveMacros.
 */
import { MACRO_LIMITS } from '#core/limits.ts'
import type { MacroDef } from '#core/show/macro.ts'
import { createListEditor } from '../../store/list-editor.ts'
import { saveMacros } from '../../store/macros.ts'
import { getState, storeT } from '../../store/state.ts'
import { notify } from '../../store/toasts.ts'
import { newItemId } from '../../utils/ids.ts'

export const macroList = createListEditor(() => getState().macros, saveMacros)

export const newMacro = (): MacroDef => ({ id: newItemId(), name: '', color: 'violet', actions: [] })

/**
 * The toast appears after a successful put, and the result goes back so that the caller can decide
 * whether to close.
 */
export async function saveMacro(macro: MacroDef): Promise<boolean> {
  const saved = await macroList.put(macro)
  if (saved) notify(storeT()('macros.saved', { name: macro.name }), 'success')
  return saved
}

export const duplicateMacro = (id: string): Promise<boolean> =>
  macroList.changeAt(id, (list, index, macro) => {
    // The suffixed name is cut to the limit, since a copy of a name of full length would exceed
    // it.
    const name = storeT()('macros.copyName', { name: macro.name }).slice(0, MACRO_LIMITS.name)
    return list.length < MACRO_LIMITS.macros
      ? list.toSpliced(index + 1, 0, { ...macro, id: newItemId(), name })
      : null
  })
