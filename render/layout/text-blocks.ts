/*
 * Builds the text blocks of a slide, the primary one and, if it has lines, the secondary.
 */
import type { SlideReference } from '#core/slide.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import type { TextBlock } from '../text/model.ts'
import { attachReference } from './reference.ts'
import type { ThemeLook } from './theme-look.ts'

interface SlideText {
  lines: readonly string[]
  secondaryLines?: readonly string[] | undefined
  reference?: SlideReference | undefined
}

/** What pagination measures and what the outputs draw. */
export function buildBlocks(slide: SlideText, look: ThemeLook, theme?: PresentationTheme): TextBlock[] {
  const blocks: TextBlock[] = [{ role: 'primary', lines: slide.lines, style: look.primary }]
  if (slide.secondaryLines?.length) {
    blocks.push({ role: 'secondary', lines: slide.secondaryLines, style: look.secondary })
  }
  // This has to run after both blocks exist, since attachReference picks among them. Without a
  // theme no reference is attached.
  if (slide.reference && theme) attachReference(blocks, slide.reference, theme)
  return blocks
}
