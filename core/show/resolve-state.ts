/*
 * Builds the full state for receivers from a snapshot, the running order, the themes and the
 * props. `fromRunningOrder` looks up slides, titles and what comes next; `resolveState` adds
 * theme, props and clock. References are resolved afresh on each call, so edits show up, while the
 * copies in the layers stand in for slides that have gone.
 */
import { compact } from '../parse.ts'
import type { Slide } from '../slide.ts'
import type { PresentationTheme } from '../themes/theme.ts'
import type { MachineContext } from './machine.ts'
import type { PropDef } from './prop.ts'
import { findItem, isValidRef, peekNext, resolveSlide, type RunningOrder, validRef } from './refs.ts'
import type { Layers, MediaLayer, PresentationSnapshot } from './snapshot.ts'
import type { PresentationState, VideoOnBlack } from './state.ts'

export interface StateSources extends MachineContext {
  themes: readonly PresentationTheme[]
  /** Asked only while a prop is on. */
  props: () => readonly PropDef[]
  videoOnBlack: VideoOnBlack
  now: number
}

function slideOfMedia({ ref, hash, slide: copy }: MediaLayer, order: RunningOrder): Slide {
  const current = resolveSlide(order, ref)
  // The slide now at that place counts only while it still carries the same file; otherwise its
  // fit or volume would be applied to another file.
  return current?.mediaPath === hash ? current : copy
}

function contentOf({ slide, media }: Layers, order: RunningOrder): Slide | null {
  // A slide on the slide layer comes before media.
  if (slide) return resolveSlide(order, slide.ref) ?? slide.slide
  // A backdrop is no content of its own; it goes out as `backgroundMedia`.
  return media && !media.background ? slideOfMedia(media, order) : null
}

/** With nothing on program, or on the standby screen, what comes next is the operator's cue. */
function lookAhead({ program, preview }: PresentationSnapshot, order: RunningOrder) {
  const followsProgram = isValidRef(order, program) && !findItem(order, program)?.standby
  const next = followsProgram ? peekNext(order, program) : validRef(order, preview)
  // On the last slide of the sequence `peekNext` gives null, which means the end. A missing cue
  // does not.
  return { next, isEnd: followsProgram && !next }
}

/** Everything that the full state takes from the running order: it can change while the snapshot stays the same. */
export function fromRunningOrder(snapshot: PresentationSnapshot, order: RunningOrder) {
  const { program, layers } = snapshot
  const item = findItem(order, program)
  const { next, isEnd } = lookAhead(snapshot, order)
  return {
    slide: contentOf(layers, order),
    backgroundMedia: layers.media?.background ? slideOfMedia(layers.media, order) : null,
    itemTitle: item?.title,
    nextSlide: resolveSlide(order, next),
    nextItemTitle: findItem(order, next)?.title,
    nextIsEnd: isEnd,
    themeId: item?.themeId,
    transition: item?.transition,
  }
}

function activeProps({ props }: Layers, sources: StateSources): PropDef[] {
  if (!props) return []
  const library = sources.props()
  // Keeps the order of switching on and drops ids that the library no longer has.
  return props.ids.flatMap((id) => library.find((prop) => prop.id === id) ?? [])
}

export function resolveState(snapshot: PresentationSnapshot, sources: StateSources): PresentationState {
  const { themes, activeThemeId, videoOnBlack, now } = sources
  const { themeId, transition, ...resolved } = fromRunningOrder(snapshot, sources)
  const themeOf = (wanted?: string | null) => themes.find(({ id }) => id === wanted)
  // `resolved` follows the snapshot, and the item's transition beats the show's. The theme id
  // comes from the background layer, or else from the item; if no theme has it, the active theme
  // is used, then the first one.
  return compact({
    ...snapshot,
    ...resolved,
    transition: transition ?? snapshot.transition,
    props: activeProps(snapshot.layers, sources),
    theme: themeOf(snapshot.layers.background?.themeId ?? themeId) ?? themeOf(activeThemeId) ?? themes[0],
    videoOnBlack,
    notes: resolved.slide?.notes ?? null,
    now,
  })
}
