/*
 * Formats a slide's reference and attaches it to the text blocks when the theme wants it beside
 * the words. PLACES decides which way a placement goes: those it lists are handled by
 * attachReference, the others leave the blocks untouched. referenceNames trims both languages and
 * drops a repeated name, and both the joined text and the attachments build on it.
 */
import { isFiniteNumber } from '#core/parse.ts'
import type { SlideReference } from '#core/slide.ts'
import type { PresentationTheme, ReferenceFormat, ReferencePlacement } from '#core/themes/theme.ts'
import { hasLines, type ReferencePlace, type RunStyle, type TextBlock } from '../text/model.ts'
import { percentToPx } from './theme-look.ts'

export const CAPTION_OPACITY = 0.75
/** As a share of the text's size, unless the theme names one. */
export const INLINE_SIZE = 0.6

/** The other placements are captions at an edge, or nothing. */
const PLACES: Partial<Record<ReferencePlacement, ReferencePlace>> = {
  inlineStart: 'lead',
  inlineEnd: 'trail',
  lineAbove: 'above',
  lineBelow: 'below',
}

export const followsText = (placement: ReferencePlacement): boolean => placement in PLACES

/**
 * The dash stands between reference and words, so 'lead' gives "Jn 3 —" and anything else, a
 * missing place included, gives "— Jn 3".
 */
export function applyReferenceFormat(text: string, format?: ReferenceFormat, place?: ReferencePlace): string {
  if (format === 'parentheses') return `(${text})`
  if (format === 'dash') return place === 'lead' ? `${text} —` : `— ${text}`
  return text
}

/**
 * A theme size is a percentage of the canvas width, so 3 gives 57.6 px; zero, negative or missing
 * sizes use `defaultPx`. A colour of its own is drawn at full opacity, a borrowed one is dimmed.
 */
export function referenceStyle(theme: PresentationTheme, base: RunStyle, defaultPx: number): RunStyle {
  const { referenceFontSize: size, referenceColor: color } = theme
  return {
    ...base,
    fontSize: isFiniteNumber(size) && size > 0 ? percentToPx(size) : defaultPx,
    fontWeight: 400,
    fontStyle: theme.referenceItalic ? 'italic' : 'normal',
    color: color || base.color,
    letterSpacing: 0,
    textTransform: 'none',
    opacity: color ? 1 : CAPTION_OPACITY,
  }
}

/** `secondary` is empty unless the second language names the passage differently. */
function referenceNames(reference: SlideReference): Record<TextBlock['role'], string> {
  const primary = reference.primary.trim()
  const secondary = reference.secondary?.trim() ?? ''
  return { primary, secondary: secondary === primary ? '' : secondary }
}

export function referenceText(reference: SlideReference): string {
  const { primary, secondary } = referenceNames(reference)
  return secondary ? `${primary} · ${secondary}` : primary
}

/** Changes the blocks in place. */
export function attachReference(
  blocks: readonly TextBlock[],
  reference: SlideReference,
  theme: PresentationTheme,
): void {
  const place = PLACES[theme.referencePlacement ?? 'bottom']
  if (!place) return
  // Only an explicit false counts, so a slide without page flags is treated as both first and last
  // page. The line placements repeat on every page.
  if (place === 'lead' && reference.firstPage === false) return
  if (place === 'trail' && reference.lastPage === false) return

  const names = referenceNames(reference)
  const drawn = blocks.filter(hasLines)
  const nearest = place === 'lead' || place === 'above' ? drawn.slice(0, 1) : drawn.slice(-1)
  // With two different names each drawn block carries the one in its own language. Otherwise only
  // the block next to the reference's place carries it: the first for 'lead' and 'above', the last
  // for 'trail' and 'below'.
  for (const block of names.secondary ? drawn : nearest) {
    block.attachment = {
      place,
      text: applyReferenceFormat(names[block.role] || names.primary, theme.referenceFormat, place),
      style: referenceStyle(theme, block.style, INLINE_SIZE * block.style.fontSize),
    }
  }
}
