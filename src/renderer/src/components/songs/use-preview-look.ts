import type { PresentationTheme } from '#core/themes/theme.ts'
import { FALLBACK_THEME } from '#render/layout/theme-look.ts'
import { useStore } from '../../store/state.ts'
import { useActiveTheme } from '../themes/use-active-theme.ts'

export interface PreviewLook {
  theme: PresentationTheme
  aspectRatio: number
  itemType: 'song'
}

/** How the editor draws a slide: as a song without a theme of its own would be shown. */
export function usePreviewLook(): PreviewLook {
  const theme = useActiveTheme()
  const aspectRatio = useStore((state) => state.outputAspectRatio)
  return { theme: theme ?? FALLBACK_THEME, aspectRatio, itemType: 'song' }
}
