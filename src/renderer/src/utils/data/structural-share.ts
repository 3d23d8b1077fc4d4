import { isList, isObject } from '#core/parse.ts'

function share(prev: unknown, next: unknown): unknown {
  if (prev === next) return next
  if (isList(prev) && isList(next)) {
    const list = next.map((value, index) => share(prev[index], value))
    return prev.length === list.length && list.every((value, index) => value === prev[index]) ? prev : list
  }
  if (isList(prev) || isList(next) || !isObject(prev) || !isObject(next)) return next
  const entries = Object.entries(next).map(([key, value]) => [key, share(prev[key], value)] as const)
  const same =
    entries.length === Object.keys(prev).length &&
    entries.every(([key, value]) => Object.hasOwn(prev, key) && value === prev[key])
  return same ? prev : Object.fromEntries(entries)
}

/** `next`, with every list and record that did not change taken from `prev`: their readers need not draw again. */
export const shareStructure = <T>(prev: T | null | undefined, next: T): T => share(prev, next) as T
