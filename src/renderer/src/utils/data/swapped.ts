/** A copy with two entries in each other's place; unchanged when one of them lies outside the list. */
export function swapped<T>(list: readonly T[], a: number, b: number): T[] {
  const [first, second] = [list[a], list[b]]
  return first === undefined || second === undefined ? [...list] : list.with(a, second).with(b, first)
}
