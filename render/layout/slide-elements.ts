/*
 * Decides what a slide puts on the stage. slideElements sends image and video slides to
 * mediaElements and all others to contentElements, so at least one of its two lists is empty. For
 * text slides the captions are built before the text box, because the box has to give way to them.
 * A slide whose kind lacks its data, such as a 'design' without a design, gives no elements.
 */
import type { Slide } from '#core/slide.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { backdropElement, FULL_BLEED, type StageElement } from '../elements.ts'
import { footerElement, referenceCaption, shrinkTextBox } from './captions.ts'
import { designElements } from './design.ts'
import { buildBlocks } from './text-blocks.ts'
import { textRoleFor, themeLook } from './theme-look.ts'

export interface SlideElements {
  media: StageElement[]
  slide: StageElement[]
}

/**
 * A slide without a kind counts as text.
 */
export const isTextSlide = ({ kind = 'text' }: Slide): boolean => kind === 'text'
export const isMediaSlide = ({ kind }: Slide): boolean => kind === 'image' || kind === 'video'

function textElements(slide: Slide, theme: PresentationTheme, itemType?: string): StageElement[] {
  const look = themeLook(theme)
  const captions = [
    slide.footer ? footerElement(slide.footer, theme, look) : null,
    slide.reference ? referenceCaption(slide.reference, theme, look) : null,
  ].filter((caption) => caption !== null)
  // Each caption shrinks what the one before it left free, so footer and reference can both claim
  // space. Without captions the look's full box is used.
  const box = captions.reduce((free, caption) => shrinkTextBox(free, caption, look), look.box)
  const blocks = buildBlocks(slide, look, theme)
  return [
    { id: 'text', kind: 'text', role: textRoleFor(itemType), box, frame: look.frame, blocks },
    ...captions,
  ]
}

function mediaElements({ kind, mediaPath: hash, media = {} }: Slide): StageElement[] {
  if (!hash) return []
  const { background, loop = false, muted = false, volume } = media
  const picture = { id: 'media', hash, fit: background ? 'cover' : 'contain', ...FULL_BLEED } as const
  // The backdrop goes first, so the bars around a 'contain' picture are black.
  return [
    backdropElement('media-bg'),
    kind === 'video'
      ? { ...picture, kind, loop, muted, ...(volume !== undefined && { volume }) }
      : { ...picture, kind: 'image' },
  ]
}

function contentElements(slide: Slide, theme: PresentationTheme, itemType?: string): StageElement[] {
  const { kind, design, live } = slide
  if (kind === 'design' && design) return designElements(design)
  if (kind === 'live' && live) {
    // `fit` and the full-bleed fields come after the spread of `live`, so they win over fields of
    // the same name in it.
    return [backdropElement('live-bg'), { id: 'live', kind, ...live, fit: 'contain', ...FULL_BLEED }]
  }
  return isTextSlide(slide) ? textElements(slide, theme, itemType) : []
}

export function slideElements(slide: Slide, theme: PresentationTheme, itemType?: string): SlideElements {
  return isMediaSlide(slide)
    ? { media: mediaElements(slide), slide: [] }
    : { media: [], slide: contentElements(slide, theme, itemType) }
}
