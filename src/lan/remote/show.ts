/*
 * Keeps the remote's copy of the show in one store and fills it from the connection. States and
 * items arrive through the callbacks given to `createConnection`, while the macros are requested
 * separately each time the stream comes up. The helpers compare slide references and resolve them
 * to items, indexes and slides.
 */
import { create } from 'zustand'
import type { PlaylistItem, SlideRef } from '#core/running-order/playlist.ts'
import type { PresentationState } from '#core/show/state.ts'
import { createConnection } from '../shared/connection.ts'
import { REMOTE_TOKEN_KEY } from '../shared/storage.ts'
import { flashChange } from './flash.ts'

type MirroredState = Pick<
  PresentationState,
  'slide' | 'preview' | 'program' | 'isBlack' | 'isLive' | 'nextSlide' | 'itemTitle' | 'nextItemTitle'
>

export interface Show {
  state: MirroredState
  items: PlaylistItem[]
  macros: { id: string; name: string }[]
}

/** Red is on air, green is what comes next. */
export type Tally = 'live' | 'cue' | undefined

export const useShow = create<Show>(() => ({
  state: { slide: null, preview: null, program: null, isBlack: false, isLive: false, nextSlide: null },
  items: [],
  macros: [],
}))

/**
 * Two nulls count as the same, because both sides then give undefined.
 */
const sameRef = (a: SlideRef | null, b: SlideRef | null) =>
  a?.itemId === b?.itemId && a?.slideIndex === b?.slideIndex

/** A preview that only repeats the program is no cue. */
export const cueRef = ({ preview, program }: MirroredState): SlideRef | null =>
  sameRef(preview, program) ? null : preview

export const itemAt = (items: readonly PlaylistItem[], ref: SlideRef | null): PlaylistItem | undefined =>
  items.find(({ id }) => id === ref?.itemId)

/** The slide that the reference names in that item, or -1. */
export const indexIn = (item: PlaylistItem, ref: SlideRef | null): number =>
  ref?.itemId === item.id ? ref.slideIndex : -1

/**
 * Null when there is no cue, and also when the cue names an item or slide that `items` does not
 * hold.
 */
export function cuedSlide({ state, items }: Show) {
  const ref = cueRef(state)
  return ref && (itemAt(items, ref)?.slides[ref.slideIndex] ?? null)
}

export const { useLink, request, apiJson, boot, adopt } = createConnection({
  tokenKeys: [REMOTE_TOKEN_KEY],
  onItems: (items) => useShow.setState({ items }),
  onState(state) {
    // Must be read before the new state is set, or the comparisons below would find no change. One
    // state flashes once at most: if program and preview both moved, the program wins.
    const before = useShow.getState().state
    useShow.setState({ state })
    if (!sameRef(state.program, before.program) || state.isLive !== before.isLive) flashChange('program')
    else if (!sameRef(state.preview, before.preview) && cueRef(state)) flashChange('preview')
  },
  // Runs again after each reconnect. A request that throws leaves the former macros in place,
  // whereas an answer that is not ok empties them.
  onUp: () => void loadMacros().catch(() => undefined),
})

async function loadMacros(): Promise<void> {
  const response = await request('/macros')
  useShow.setState({ macros: response.ok ? ((await response.json()) as Show['macros']) : [] })
}
