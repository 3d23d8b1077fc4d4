/** Remembers the last result for each record, as long as the record lives and the other inputs stay the same. */
export function createWeakMemo<T>(): (record: object, inputs: readonly unknown[], compute: () => T) => T {
  const known = new WeakMap<object, { inputs: readonly unknown[]; result: T }>()
  return (record, inputs, compute) => {
    const last = known.get(record)
    if (last?.inputs.every((input, index) => Object.is(input, inputs[index]))) return last.result
    const result = compute()
    known.set(record, { inputs, result })
    return result
  }
}
