import { isOneOf } from '../parse.ts'
import type { SlideRef } from '../running-order/playlist.ts'
import { commitSnapshot, type MachineContext, type ReduceResult } from './machine.ts'
import { layersForProgram } from './program.ts'
import { refsEqual, resolveSlide, validRef } from './refs.ts'
import type { Layers, MediaLayer, PresentationSnapshot } from './snapshot.ts'

function updatedSlide(
  context: MachineContext,
  program: SlideRef,
  layer: NonNullable<Layers['slide']>,
  fresh: Layers,
): Layers['slide'] {
  const { ref } = layer
  // Over a background media the text may be that of an earlier slide, or of one that has become that media.
  const isLeftOver = fresh.media?.background && (fresh.slide === layer || !refsEqual(ref, program))
  if (!isLeftOver) return fresh.slide
  const slide = resolveSlide(context, ref)
  return slide && isOneOf(['text', 'design', 'live'], slide.kind ?? 'text') ? { ref, slide } : null
}

function updatedMedia(
  context: MachineContext,
  program: SlideRef,
  media: MediaLayer,
  fresh: MediaLayer | null,
): MediaLayer | null {
  const isOfProgram = refsEqual(media.ref, program)
  if (media.background && !isOfProgram) {
    const source = resolveSlide(context, media.ref)
    return source?.mediaPath === media.hash && source.media?.background ? { ...media, slide: source } : null
  }
  const { playback } = media
  return fresh?.playback && playback && isOfProgram && fresh.hash === media.hash
    ? { ...fresh, playback }
    : fresh
}

/** A layer that the operator has cleared stays clear. */
function updatedLayers(context: MachineContext, program: SlideRef, layers: Layers, now: number): Layers {
  const { background, media, slide } = layers
  const fresh = layersForProgram(context, program, layers, now)
  return {
    ...layers,
    background: background && fresh.background,
    media: media && updatedMedia(context, program, media, fresh.media),
    slide: slide && updatedSlide(context, program, slide, fresh),
  }
}

/**
 * Brings a snapshot in line with a changed running order or theme. What is on air stays there when its slide has gone.
 * `now` only starts a video that has replaced another one.
 */
export function reconcile(snapshot: PresentationSnapshot, context: MachineContext, now = 0): ReduceResult {
  const program = validRef(context, snapshot.program)
  return commitSnapshot(snapshot, {
    ...snapshot,
    preview: validRef(context, snapshot.preview),
    layers: program ? updatedLayers(context, program, snapshot.layers, now) : snapshot.layers,
  })
}
