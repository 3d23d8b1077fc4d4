import type { PresentationTheme } from '#core/theme.ts'
import { useStore } from '../../store/state.ts'
import { themeForItem } from '../../utils/build-playlist.ts'

/** What the outputs draw for an item that has no theme of its own. */
export const useActiveTheme = (): PresentationTheme | undefined =>
  useStore((state) => themeForItem({}, state.presentationThemes, state.activeThemeId))
