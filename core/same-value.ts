import { asRecord } from './parse.ts'

/** Compares plain data deeply; the order of a record's fields does not count. */
export function sameValue(a: unknown, b: unknown): boolean {
  if (a === b) return true
  const left = asRecord(a)
  const right = asRecord(b)
  if (left !== a || right !== b || Array.isArray(a) !== Array.isArray(b)) return false
  const keys = Object.keys(left)
  return keys.length === Object.keys(right).length && keys.every((key) => sameValue(left[key], right[key]))
}
