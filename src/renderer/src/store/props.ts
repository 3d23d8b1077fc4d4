import type { PropDef } from '#core/prop.ts'
import type { PresentResult } from '#core/show/result.ts'
import { intent } from './intents.ts'
import { loadList, saveList } from './stored-lists.ts'

export const loadProps = (): Promise<void> =>
  loadList('props', async () => ({ props: await window.api.propsGet() }))

export const saveProps = (props: PropDef[]): Promise<boolean> =>
  saveList('props', 'Failed to save props:', 'props.saveFailed', async () => ({
    props: await window.api.propsSave(props),
  }))

export const toggleProp = (id: string): Promise<PresentResult> => intent({ type: 'propToggle', id })
