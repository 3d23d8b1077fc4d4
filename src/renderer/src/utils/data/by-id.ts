/** The list with each record in the place of the one of its id; new ones go to the end. */
export function mergeById<T extends { id: string }>(list: readonly T[], records: readonly T[]): T[] {
  return [...new Map([...list, ...records].map((record) => [record.id, record])).values()]
}

/** Undoes a removal: each record goes back to the index that it had in `before`, as far as the list still reaches. */
export function restoreById<T extends { id: string }>(
  list: readonly T[],
  before: readonly T[],
  wasRemoved: (record: T) => boolean,
): T[] {
  const ids = new Set(before.filter(wasRemoved).map(({ id }) => id))
  const restored = list.filter(({ id }) => !ids.has(id))
  before.forEach((record, index) => {
    if (wasRemoved(record)) restored.splice(index, 0, record)
  })
  return restored
}
