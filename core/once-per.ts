/**
 * `make`, run once for each record and remembered while that record is in use.
 * Records are never changed in place, so nothing has to be invalidated.
 */
export function oncePer<Key extends object, Value>(make: (record: Key) => Value) {
  const made = new WeakMap<Key, Value>()
  return (record: Key): Value => {
    const value = made.get(record) ?? make(record)
    made.set(record, value)
    return value
  }
}
