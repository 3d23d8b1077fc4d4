/*
 * Loads and saves the props, and toggles one on the show through the intent queue. A save sends
 * the whole list and stores what the main process answers.
 */
import { PROP_LIMITS } from '#core/limits.ts'
import type { PropDef } from '#core/show/prop.ts'
import type { PresentResult } from '#core/show/result.ts'
import { intent } from './intents.ts'
import { storeT } from './state.ts'
import { loadList, saveList } from './stored-lists.ts'
import { notify } from './toasts.ts'

export const loadProps = (): Promise<void> =>
  loadList('props', async () => ({ props: await window.api.propsGet() }))

export async function saveProps(props: PropDef[]): Promise<boolean> {
  // The main process would keep the first ones and call that a success.
  if (props.length > PROP_LIMITS.props) {
    // Refused before anything is sent, so the stored list stays as it was; exactly
    // PROP_LIMITS.props entries still pass.
    notify(storeT()('props.saveFailed'), 'error')
    return false
  }
  return saveList('props', 'Failed to save props:', 'props.saveFailed', async () => ({
    props: await window.api.propsSave(props),
  }))
}

export const toggleProp = (id: string): Promise<PresentResult> => intent({ type: 'propToggle', id })
