/*
 * Turns an untyped value into a complete transition. The default crossfade of 400 ms supplies the
 * fallback for kind and length, and a table of directional kinds decides whether the result has a
 * direction at all.
 */
import { MAX_TRANSITION_MS } from '../limits.ts'
import { asRecord, clampNumber, oneOf } from '../parse.ts'

export const TRANSITION_KINDS = ['cut', 'fade', 'crossfade', 'push', 'wipe', 'zoom', 'blur'] as const
export type TransitionKind = (typeof TRANSITION_KINDS)[number]

export const TRANSITION_DIRECTIONS = ['left', 'right', 'up', 'down'] as const
export type TransitionDirection = (typeof TRANSITION_DIRECTIONS)[number]

export interface Transition {
  kind: TransitionKind
  ms: number
  /** Present exactly for the kinds of `DIRECTIONAL_TRANSITIONS`. */
  direction?: TransitionDirection
}

/** The kinds that take a direction, with their default. */
export const DIRECTIONAL_TRANSITIONS: Partial<Record<TransitionKind, TransitionDirection>> = {
  push: 'left',
  wipe: 'right',
}

export const DEFAULT_TRANSITION: Readonly<Transition> = { kind: 'crossfade', ms: 400 }

export function normalizeTransition(raw: unknown): Transition {
  const input = asRecord(raw)
  const kind = oneOf(TRANSITION_KINDS, input.kind, DEFAULT_TRANSITION.kind)
  // A cut takes 0 ms whatever the input says; other lengths are limited first, then rounded to
  // whole milliseconds.
  const ms =
    kind === 'cut' ? 0 : Math.round(clampNumber(input.ms, 0, MAX_TRANSITION_MS, DEFAULT_TRANSITION.ms))
  // Undefined for a kind outside the table, so a fade sent with a direction comes out without one.
  const direction = DIRECTIONAL_TRANSITIONS[kind]
  return direction
    ? { kind, ms, direction: oneOf(TRANSITION_DIRECTIONS, input.direction, direction) }
    : { kind, ms }
}
