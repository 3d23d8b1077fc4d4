/*
 * Builds what lies behind a slide from the theme's background type: an animation, a plain fill, or
 * an image or silent looping video over black.
 */
import { normalizeBackgroundAnimation, type PresentationTheme } from '#core/themes/theme.ts'
import { backdropElement, FULL_BLEED, type StageElement } from '../elements.ts'

export function backgroundElements(theme: PresentationTheme): StageElement[] {
  const { backgroundType: type, backgroundMedia: hash } = theme
  if (type === 'animated') {
    const animation = normalizeBackgroundAnimation(theme.backgroundAnimation)
    return [{ id: 'bg-animated', kind: 'animatedBackground', animation, ...FULL_BLEED }]
  }
  if (type !== 'image' && type !== 'video') return [backdropElement('bg', theme.background)]
  // An image or video theme without a file stays black.
  if (!hash) return [backdropElement('bg')]

  // The black backdrop beneath shows through when the opacity is below 1, and so darkens the
  // picture.
  const media = { hash, fit: 'cover', opacity: theme.backgroundOpacity ?? 1, ...FULL_BLEED } as const
  return [
    backdropElement('bg'),
    type === 'image'
      ? { id: 'bg-image', kind: 'image', ...media }
      : { id: 'bg-video', kind: 'video', loop: true, muted: true, ...media },
  ]
}
