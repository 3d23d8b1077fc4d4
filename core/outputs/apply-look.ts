/*
 * Turns the one presentation state into what a single output may show. `applyLook` first blanks
 * the hidden layers with the fields they feed, swaps in the theme override and attaches the
 * output's own block. For any kind but stage, the result then passes through `forAudience`, which
 * takes out notes, chords and the other stage-only fields.
 */
import { compact } from '../parse.ts'
import type { Layers } from '../show/snapshot.ts'
import type { PresentationState } from '../show/state.ts'
import type { Slide } from '../slide.ts'
import type { PresentationTheme } from '../themes/theme.ts'
import { outputHasAlpha, type OutputConfig } from './config.ts'
import {
  normalizeLowerThirdLook,
  normalizeMask,
  normalizeStageLook,
  OUTPUT_LAYERS,
  type OutputLayerVisibility,
} from './look.ts'
import type { OutputBlock, OutputRenderState } from './render-state.ts'

/** Copies only what it changes: the result shares every other record with `state`. */
export function applyLook(
  state: PresentationState,
  output: OutputConfig,
  themes: readonly PresentationTheme[],
): OutputRenderState {
  const { layers: visible, themeOverrideId } = output.look
  // The copy is needed because the loop below writes nulls into it, while `state` is shared by all
  // outputs.
  const layers = { ...state.layers }
  for (const layer of OUTPUT_LAYERS) if (!visible[layer]) layers[layer] = null
  // An override whose theme is not found yields undefined, which `compact` drops, so the state's
  // own theme stays.
  const shown: OutputRenderState = {
    ...state,
    ...compact({ theme: themes.find(({ id }) => id === themeOverrideId) }),
    layers,
    slide: showsContent(state.layers, visible) ? state.slide : null,
    backgroundMedia: visible.media ? state.backgroundMedia : null,
    props: visible.props ? state.props : [],
    output: outputBlock(output),
  }
  return output.kind === 'stage' ? shown : forAudience(shown)
}

export function stripSlideNotes<S extends Slide | null>(slide: S): S {
  // A slide with nothing to strip is returned as the same object, and null passes through.
  if (!slide || (slide.notes === undefined && slide.chords === undefined)) return slide
  const { notes: _notes, chords: _chords, ...shown } = slide
  return shown as S
}

/**
 * Takes the layers as they were before hiding. With the blanked copy, a hidden slide would look
 * absent and the picture under it would count as content.
 */
function showsContent({ slide, media }: Layers, visible: OutputLayerVisibility): boolean {
  if (slide) return visible.slide
  // Without a slide layer the content is the foreground media, so the media flag decides.
  // Background media is shown through `backgroundMedia` instead.
  return media !== null && !media.background && visible.media
}

function outputBlock(output: OutputConfig): OutputBlock {
  const { id, name, kind, look } = output
  return {
    id,
    name,
    kind,
    mask: normalizeMask(look.mask),
    stage: kind === 'stage' ? normalizeStageLook(look.stage) : null,
    lowerThird: kind === 'lowerThird' ? normalizeLowerThirdLook(look.lowerThird) : null,
    transparent: outputHasAlpha(output),
  }
}

/** What is meant for the stage never leaves the main process towards a public screen or a stream. */
function forAudience(state: OutputRenderState): OutputRenderState {
  const { nextItemTitle: _title, nextIsEnd: _isEnd, ...shown } = state
  const { media, slide: text } = state.layers
  return {
    ...shown,
    layers: {
      ...state.layers,
      media: media && { ...media, slide: stripSlideNotes(media.slide) },
      slide: text && { ...text, slide: stripSlideNotes(text.slide) },
    },
    slide: stripSlideNotes(state.slide),
    backgroundMedia: stripSlideNotes(state.backgroundMedia),
    stageMessage: null,
    nextSlide: null,
    notes: null,
  }
}
