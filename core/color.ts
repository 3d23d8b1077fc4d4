/*
 * Checks hex colours against a pattern and lowercases them, so #AABBCC and #aabbcc come out equal.
 */
import { matches } from './parse.ts'

export const HEX6_COLOR_RE = /^#[0-9a-f]{6}$/i
/** With an optional alpha pair. */
export const HEX_COLOR_RE = /^#[0-9a-f]{6}(?:[0-9a-f]{2})?$/i

export function parseColor(value: unknown, pattern = HEX_COLOR_RE): string | undefined {
  return matches(pattern, value) ? value.toLowerCase() : undefined
}
