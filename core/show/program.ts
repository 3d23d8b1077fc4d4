import type { SlideRef } from '../running-order/playlist.ts'
import type { Slide } from '../slide.ts'
import type { MachineContext } from './machine.ts'
import { findItem, isValidRef, navigateRef, resolveSlide } from './refs.ts'
import type { Layers, MediaLayer, PresentationSnapshot } from './snapshot.ts'

function mediaLayerOf(slide: Slide, ref: SlideRef, now: number): MediaLayer | null {
  const { kind, mediaPath, media } = slide
  if ((kind !== 'image' && kind !== 'video') || !mediaPath) return null
  return {
    ref,
    kind,
    hash: mediaPath,
    slide,
    ...(media?.background && { background: true }),
    ...(kind === 'video' && { playback: { paused: false, offsetMs: 0, at: now } }),
  }
}

/** A video starts from its beginning at `now`. Props, timer and message are not the slide's business. */
export function layersForProgram(
  context: MachineContext,
  ref: SlideRef,
  layers: Layers,
  now: number,
): Layers {
  const slide = resolveSlide(context, ref)
  if (!slide) return layers
  const background = { themeId: findItem(context, ref)?.themeId ?? context.activeThemeId }
  const media = mediaLayerOf(slide, ref, now)
  if (media) return { ...layers, background, media, slide: media.background ? layers.slide : null }
  return {
    ...layers,
    background,
    media: layers.media?.background ? layers.media : null,
    slide: slide.kind === 'blank' ? null : { ref, slide },
  }
}

/** The operator has cued a slide outside the item of `ref`; moving through that item leaves the cue alone. */
export function holdsOtherCue(
  { preview }: PresentationSnapshot,
  context: MachineContext,
  ref: SlideRef,
): boolean {
  return !context.crossItems && preview?.itemId !== ref.itemId && isValidRef(context, preview)
}

/** The cue moves on to the following slide. The air state is the caller's to set. */
export function putOnProgram(
  snapshot: PresentationSnapshot,
  context: MachineContext,
  ref: SlideRef,
  now = 0,
): PresentationSnapshot {
  const keepsCue = findItem(context, ref)?.standby || holdsOtherCue(snapshot, context, ref)
  const preview = keepsCue ? snapshot.preview : navigateRef(context, ref, 'next')
  return { ...snapshot, program: ref, preview, layers: layersForProgram(context, ref, snapshot.layers, now) }
}
