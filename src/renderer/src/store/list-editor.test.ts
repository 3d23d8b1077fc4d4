/*
 * Runs the list editor against an in-memory list that takes an edit only once the save has
 * answered, as the store does. Letters stand for records, so each result reads as a string. Edits
 * are fired without waiting, and the queue has to apply them in order.
 */
import { setImmediate as nextTurn } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { createListEditor } from './list-editor.ts'
import { getState, setState } from './state.ts'

/** As in the store, the list changes only with the answer. A capital letter is of another group. */
function editorOf(ids: string, stores = true) {
  let list = ids.split('').map((id) => ({ id }))
  setState({ toasts: [] })
  const editor = createListEditor(
    () => list,
    async (next) => {
      await nextTurn()
      if (stores) list = next
      return stores
    },
  )
  // A null edit saves nothing but still takes its turn, so the list is read after every edit
  // queued before it.
  const settled = async () => (await editor.change(() => null), list.map(({ id }) => id).join(''))
  return { ...editor, settled }
}

const undo = () => getState().toasts[0]?.action?.onClick()

test('edits made before an answer all count', async () => {
  const { put, move, remove, settled } = editorOf('abc')
  void Promise.all([
    put({ id: 'd' }),
    move('d', -1),
    remove('a', ''),
    move('b', -1),
    move('a', 1),
    put({ id: 'b' }),
  ])
  // abcd, abdc, bdc; then b has no neighbour before it, a is gone, and the last put replaces b in
  // place.
  expect(await settled()).toBe('bdc')
})

test('a record moves within its own group', async () => {
  const { move, settled } = editorOf('aSbT')
  const isCapital = ({ id }: { id: string }) => id < 'a'
  void Promise.all([move('b', -1, isCapital), move('a', 1, isCapital)])
  expect(await settled()).toBe('bSaT')
})

test('Undo puts a record back at its place, once', async () => {
  const { remove, put, settled } = editorOf('abc')
  await remove('b', 'Deleted')
  void put({ id: 'd' })
  undo()
  undo()
  expect(await settled()).toBe('abcd')
})

test('a deletion that was not stored is not announced', async () => {
  await editorOf('abc', false).remove('b', 'Deleted')
  expect(getState().toasts).toEqual([])
})
