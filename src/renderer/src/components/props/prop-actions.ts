/*
 * Saves and deletes props and tells whether one is on. Saving and deleting share one list editor,
 * which is given the store's current props and `saveProps`.
 */
import type { PropDef } from '#core/show/prop.ts'
import { createListEditor } from '../../store/list-editor.ts'
import { saveProps, toggleProp } from '../../store/props.ts'
import { getState, type StoreState, storeT } from '../../store/state.ts'
import { notify } from '../../store/toasts.ts'
import type { ConfirmFn } from '../../ui/index.ts'
import { mergeById } from '../../utils/data/by-id.ts'
import { confirmDelete } from '../library/row-entries.ts'

const library = createListEditor(() => getState().props, saveProps)

/**
 * Without a props layer in the presentation no prop is on.
 */
export const isPropOn = ({ presentation }: StoreState, id: string): boolean =>
  presentation.layers.props?.ids.includes(id) ?? false

/**
 * Resolves to whether the list was saved; the message appears only then.
 */
export async function saveProp(prop: PropDef): Promise<boolean> {
  const saved = await library.change((props) => mergeById(props, [prop]))
  if (saved) notify(storeT()('props.saved', { name: prop.name }), 'success')
  return saved
}

/**
 * A declined question changes nothing. A prop that is on is switched off first, while it is still
 * in the list, and removed afterwards.
 */
export async function askAndDeleteProp(confirm: ConfirmFn, { id, name }: PropDef): Promise<void> {
  const t = storeT()
  if (!(await confirmDelete(t, confirm, name, t('props.deleteBody')))) return
  // Read only now: a phone may have switched it off meanwhile, and the toggle would switch it on.
  if (isPropOn(getState(), id)) await toggleProp(id)
  await library.remove(id, t('props.deleted', { name }))
}
