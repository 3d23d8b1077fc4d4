/*
 * Holds the pure steps behind editing a theme: merging a patch, starting a blank theme, changing
 * the background type and naming a ratio. The functions return new values and leave the theme they
 * are given unchanged.
 */
import type { MediaRecord } from '#core/library/media.ts'
import { compact } from '#core/parse.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { normalizeBackgroundAnimation, type PresentationTheme } from '#core/themes/theme.ts'
import { makeThemeId } from './theme-ids.ts'

export type BackgroundType = NonNullable<PresentationTheme['backgroundType']>

/** A field given as undefined is removed. */
export type ThemePatch = { [Field in keyof PresentationTheme]?: PresentationTheme[Field] | undefined }

export const withFields = (theme: PresentationTheme, patch: ThemePatch) =>
  compact({ ...theme, ...patch }) as PresentationTheme

export const blankTheme = (name: string): PresentationTheme =>
  withFields(DEFAULT_THEMES[0], { id: makeThemeId(), name, backgroundType: 'color' })

/** The file outlasts a detour through another type, but a picture is never used as a video, nor the reverse. */
export function backgroundTypePatch(
  theme: PresentationTheme,
  backgroundType: BackgroundType,
  library: readonly Pick<MediaRecord, 'hash' | 'kind'>[],
): ThemePatch {
  if (backgroundType === 'color') return { backgroundType }
  if (backgroundType === 'animated') {
    return { backgroundType, backgroundAnimation: normalizeBackgroundAnimation(theme.backgroundAnimation) }
  }
  // The library decides what the file is. If the hash is not listed there, the theme's present
  // type stands in, so an unlisted file under 'color' is dropped on a change to 'image'.
  const kind = library.find(({ hash }) => hash === theme.backgroundMedia)?.kind ?? theme.backgroundType
  return { backgroundType, backgroundMedia: kind === backgroundType ? theme.backgroundMedia : undefined }
}

const NAMED_RATIOS = [
  [16, 9],
  [16, 10],
  [4, 3],
  [21, 9],
  [1, 1],
  [9, 16],
  [3, 4],
] as const

export function ratioLabel(ratio: number): string {
  // The tolerance lets near sizes share a name: 1366 / 768 is 1.7786, within 0.01 of 16 / 9. A
  // ratio of 1.25 matches none and becomes "1.25:1".
  const named = NAMED_RATIOS.find(([width, height]) => Math.abs(width / height - ratio) <= 0.01)
  return named?.join(':') ?? `${ratio.toFixed(2)}:1`
}
