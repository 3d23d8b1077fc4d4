/*
 * Draws a glyph by name from the renderer's table, memoised and hidden from screen readers.
 */
import { memo } from 'react'
import { GLYPHS } from '../../renderer/src/ui/glyphs.ts'

export type IconName = keyof typeof GLYPHS

export const Icon = memo(function Icon({ name, size = 18 }: { name: IconName; size?: number }) {
  const Glyph = GLYPHS[name]
  return <Glyph size={size} strokeWidth={1.8} aria-hidden />
})
