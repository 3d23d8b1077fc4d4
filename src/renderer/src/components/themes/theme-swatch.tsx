/*
 * Draws a theme on a stage without a slide, at a fixed pixel width, for use in buttons and rows.
 * The frame clips the picture to its rounded corners, and `className` can adjust it.
 */
import type { PresentationTheme } from '#core/themes/theme.ts'
import { SlideStage } from '#render/slide-stage/slide-stage.tsx'
import { cn } from '../../ui/index.ts'

interface ThemeSwatchProps {
  theme: PresentationTheme
  width: number
  className?: string | undefined
}

/** A theme's background in miniature. Whatever holds it carries the name. */
export function ThemeSwatch({ theme, width, className }: ThemeSwatchProps) {
  return (
    <span
      aria-hidden
      className={cn('block w-fit shrink-0 overflow-hidden rounded-inner ring-1 ring-line-strong', className)}
    >
      <SlideStage slide={null} theme={theme} width={width} mode="thumbnail" />
    </span>
  )
}
