import type { KeyboardEvent } from 'react'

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

/** For a column's container: Up, Down, Home and End move the focus among what `selector` finds in it. */
export function roveFocus(event: KeyboardEvent, selector: string): void {
  const move = VERTICAL_MOVES[event.key]
  if (!move) return
  event.preventDefault()
  event.stopPropagation()
  rove([...event.currentTarget.querySelectorAll<HTMLElement>(selector)], event.target, move)?.focus()
}

/** Likewise, but a key that is pressed on another control of the container stays that control's. */
export function roveFocusFromMember(event: KeyboardEvent, selector: string): void {
  if (event.target instanceof Element && event.target.matches(selector)) roveFocus(event, selector)
}
