import type { MacroColor } from '#core/show/macro.ts'

/** The hues of the song parts: none of them can pass for a tally light. */
export const MACRO_COLOR_CLASS: Record<MacroColor, string> = {
  slate: 'bg-intro',
  violet: 'bg-verse',
  pink: 'bg-chorus',
  orange: 'bg-prechorus',
  cyan: 'bg-bridge',
  yellow: 'bg-tag',
}
