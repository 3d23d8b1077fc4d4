import type { ReactNode } from 'react'
import { type MessageKey, useT } from '../../i18n.tsx'
import { LIBRARY_TABS, type LibraryTab, type StoreState, useStore } from '../../store/state.ts'
import { PanelHeader } from '../../ui/index.ts'

export const LIBRARY_TAB_LABELS = Object.fromEntries(
  LIBRARY_TABS.map((tab) => [tab, `libraryDrawer.tabs.${tab}` satisfies MessageKey]),
) as { [Tab in LibraryTab]: `libraryDrawer.tabs.${Tab}` }

/** The one look of a row's Add button: quiet like every row action, in the brand's tint once it is aimed at. */
export const ADD_BUTTON_CLASS =
  'text-ink-4 -outline-offset-2 hover:bg-brand-tint hover:text-brand-ink focus-visible:bg-brand-tint focus-visible:text-brand-ink'

const audioCount = ({ mediaItems }: StoreState) =>
  mediaItems.reduce((count, { kind }) => count + Number(kind === 'audio'), 0)

const COUNTS: Partial<Record<LibraryTab, (state: StoreState) => number>> = {
  songs: ({ songs }) => songs.length,
  decks: ({ decks }) => decks.length,
  media: (state) => state.mediaItems.length - audioCount(state),
  audio: audioCount,
  timers: ({ timers }) => timers.length,
  macros: ({ macros }) => macros.length,
}

export const useLibraryCount = (tab: LibraryTab): number => useStore((state) => COUNTS[tab]?.(state) ?? 0)

/** Letters. In the smallest window "Presentations" leaves room for its action's word; "Temporizadores" does not. */
const SHORT_TITLE = 13

/** The first row of every library section. */
export function LibraryHeader({ tab, actions }: { tab: LibraryTab; actions?: ReactNode }) {
  const t = useT()
  const title = t(LIBRARY_TAB_LABELS[tab])
  const count = useLibraryCount(tab)
  return (
    <div data-long-title={title.length > SHORT_TITLE || undefined} className="@container/header shrink-0">
      <PanelHeader title={title} meta={count || null} actions={actions} />
    </div>
  )
}

/** The last row: how the section's rows answer clicks. */
export function LibraryHint({ children }: { children: string }) {
  return <p className="shrink-0 border-t px-3 py-2 text-2xs leading-3.75 text-ink-4">{children}</p>
}
