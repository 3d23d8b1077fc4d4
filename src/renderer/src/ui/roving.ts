export type RovingMove = 'next' | 'previous' | 'first' | 'last'

/** The member of a group that a move reaches, wrapping at both ends. From outside the group it enters at an end. */
export function rove<T>(members: readonly T[], current: unknown, move: RovingMove): T | undefined {
  const at = members.indexOf(current as T)
  return members.at(
    { first: 0, last: -1, next: (at + 1) % members.length, previous: Math.max(at, 0) - 1 }[move],
  )
}

export const VERTICAL_MOVES: Record<string, RovingMove> = {
  ArrowDown: 'next',
  ArrowUp: 'previous',
  Home: 'first',
  End: 'last',
}
