import type { PresentationTheme } from '#core/themes/theme.ts'
import { useStore } from '../../store/state.ts'
import { themeForItem } from '../../utils/library/build-playlist.ts'

/** What the outputs draw for an item that has no theme of its own. */
export const useActiveTheme = (): PresentationTheme | undefined =>
  useStore((state) => themeForItem({}, state.presentationThemes, state.activeThemeId))
