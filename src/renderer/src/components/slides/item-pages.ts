import { oncePer } from '#core/once-per.ts'
import type { PlaylistItem } from '#core/running-order/playlist.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { Slide } from '#core/slide.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { measureGeneration } from '#render/text/measure.ts'
import { type StoreState, useStore } from '../../store/state.ts'
import { createWeakMemo } from '../../utils/data/weak-memo.ts'
import { paginateItem, themeForItem } from '../../utils/library/build-playlist.ts'

const byId = oncePer((playlist: PlaylistItem[]) => new Map(playlist.map((item) => [item.id, item])))
const rememberPages = createWeakMemo<Slide[]>()

export const publishedItem = ({ playlist }: StoreState, id: string | undefined): PlaylistItem | undefined =>
  byId(playlist).get(id ?? '')

export const itemTheme = (state: StoreState, item: ServiceItem): PresentationTheme | undefined =>
  themeForItem(item, state.presentationThemes, state.activeThemeId)

export const useItemTheme = (item: ServiceItem): PresentationTheme | undefined =>
  useStore((state) => itemTheme(state, item))

/** For what is not published, such as a library preview. Without footers and chords. */
export function localPages(state: StoreState, item: ServiceItem): Slide[] {
  const theme = itemTheme(state, item)
  return rememberPages(item, [theme, state.scriptureReference, measureGeneration()], () =>
    paginateItem(item, theme, state.scriptureReference),
  )
}

/** The published pages wherever there are some, so that an index means what it means to the main process. */
export const rowPages = (state: StoreState, item: ServiceItem): Slide[] =>
  publishedItem(state, item.id)?.slides ?? localPages(state, item)
