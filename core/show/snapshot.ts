import type { SlideRef } from '../running-order/playlist.ts'
import type { Slide } from '../slide.ts'
import type { Timer } from '../timers/timer.ts'
import { DEFAULT_TRANSITION, type Transition } from './transition.ts'

/** From the bottom to the top. */
export const LAYER_NAMES = ['background', 'media', 'slide', 'props', 'timer', 'message'] as const
export type LayerName = (typeof LAYER_NAMES)[number]

/** Nobody ticks a playing video: every receiver computes its position from this record. */
export interface VideoPlayback {
  paused: boolean
  /** The position at the time `at`, or the frozen one. */
  offsetMs: number
  /** On the main process's clock; null while paused. */
  at: number | null
}

export interface MediaLayer {
  ref: SlideRef
  kind: 'image' | 'video'
  hash: string
  /** The copy keeps the file's fit, loop and volume when its slide leaves the running order. */
  slide: Slide
  /** Stays under the text slides that follow it. */
  background?: true
  playback?: VideoPlayback
}

/** A clear layer is null, never an empty entry. */
export interface Layers {
  /** A null id means the active theme. */
  background: { themeId: string | null } | null
  media: MediaLayer | null
  /** The copy keeps the slide on air when it leaves the running order. */
  slide: { ref: SlideRef; slide: Slide } | null
  /** In the order they were switched on. */
  props: { ids: string[] } | null
  timer: { id: string } | null
  message: { text: string } | null
}

export interface PresentationSnapshot {
  /** Rises by one with every change. */
  rev: number
  /** The operator's cue; always an existing slide. */
  preview: SlideRef | null
  /** The slide put on air last; it may have left the running order since. */
  program: SlideRef | null
  layers: Layers
  /** Implies `isLive`. */
  isBlack: boolean
  isLive: boolean
  transition: Transition
  timers: Timer[]
  stageMessage: string | null
}

export function initialSnapshot(transition: Transition = DEFAULT_TRANSITION): PresentationSnapshot {
  return {
    rev: 0,
    preview: null,
    program: null,
    layers: { background: null, media: null, slide: null, props: null, timer: null, message: null },
    isBlack: false,
    isLive: false,
    transition,
    timers: [],
    stageMessage: null,
  }
}

/** Without an upper bound: only a page knows the video's length. */
export function videoPositionMs({ paused, offsetMs, at }: VideoPlayback, now: number): number {
  return Math.max(0, paused || at === null ? offsetMs : offsetMs + now - at)
}
