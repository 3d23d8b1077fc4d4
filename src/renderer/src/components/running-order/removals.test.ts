/*
 * Checks that a declined removal changes nothing, and that Undo restores the removed rows without
 * losing rows added during the question or after it.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { getState, setState } from '../../store/state.ts'
import { markRead } from '../../store/stored-lists.ts'
import type { ConfirmFn } from '../../ui/index.ts'
import { insert } from './edits.ts'
import { clearAll, removeRows } from './removals.ts'

const item = (id: string): ServiceItem => ({ id, type: 'song', title: id, slides: [] })
const order = () =>
  getState()
    .serviceItems.map(({ id }) => id)
    .join('')

beforeEach(() => {
  vi.stubGlobal('window', { api: { saveService: async () => true } })
  markRead('data')
  setState({ serviceItems: ['a', 'b', 'c'].map(item), toasts: [] })
})

it.each<[string, (confirm: ConfirmFn) => Promise<void>, string]>([
  ['clearing', clearAll, ''],
  ['removing several', (confirm) => removeRows(['c', 'a'], confirm), 'xb'],
  ['removing one', (confirm) => removeRows(['b'], confirm), 'xac'],
])('undoes %s, with what was added during the question and after it', async (_, remove, left) => {
  await remove(async () => false)
  expect(order()).toBe('abc')
  await remove(async () => {
    // This row arrives while the question is open. Clearing takes it too, whereas removal by id
    // leaves it in place.
    insert(item('x'), 0)
    return true
  })
  expect(order()).toBe(left)
  insert(item('z'))
  // Undo merges into the current list: after removing c and a it goes from "xbz" to "xabcz", not
  // back to the old "abc".
  getState().toasts.at(-1)?.action?.onClick()
  expect(order()).toBe('xabcz')
})
