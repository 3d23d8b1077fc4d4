import { mergeById } from '../utils/data/by-id.ts'
import { serialQueue } from '../utils/data/serial-queue.ts'
import { swapped } from '../utils/data/swapped.ts'
import { offerUndo } from './toasts.ts'

/**
 * Edits a list that is saved whole. The store takes a list only with the answer, so an edit that set out before the
 * previous answer would undo the previous edit: they go one after another, each applied to the newest list.
 */
export function createListEditor<T extends { id: string }>(
  read: () => T[],
  save: (list: T[]) => Promise<boolean>,
) {
  const inTurn = serialQueue()

  /** True once it is stored. An edit that answers null saves nothing. */
  const change = (edit: (list: T[]) => T[] | null): Promise<boolean> =>
    inTurn(async () => {
      const list = edit(read())
      return list !== null && save(list)
    })

  /** In the place of the record with its id, else at the end. */
  const put = (record: T) => change((list) => mergeById(list, [record]))

  const changeAt = (id: string, edit: (list: T[], index: number, record: T) => T[] | null) =>
    change((list) => {
      const index = list.findIndex((record) => record.id === id)
      return list[index] ? edit(list, index, list[index]) : null
    })

  /** Swaps a record with its neighbour; with `groupOf`, with the next one of its own group. */
  const move = (id: string, step: 1 | -1, groupOf: (record: T) => unknown = () => null) =>
    changeAt(id, (list, index, record) => {
      const isNeighbour = (other: T, at: number) =>
        (at - index) * step > 0 && groupOf(other) === groupOf(record)
      const other = step > 0 ? list.findIndex(isNeighbour) : list.findLastIndex(isNeighbour)
      return other === -1 ? null : swapped(list, index, other)
    })

  /** Says `notice`, with an Undo, once the list without the record is stored. */
  async function remove(id: string, notice: string): Promise<void> {
    let undo = () => {}
    const removed = await changeAt(id, (list, index, record) => {
      undo = () =>
        void change((now) => (now.some((other) => other.id === id) ? null : now.toSpliced(index, 0, record)))
      return list.toSpliced(index, 1)
    })
    if (removed) offerUndo(notice, undo)
  }

  return { change, put, changeAt, move, remove }
}
