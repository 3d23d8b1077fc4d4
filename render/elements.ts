import { CANVAS_HEIGHT, CANVAS_WIDTH, type Rect } from '#core/canvas.ts'
import type { MediaFit, TextAlign, VerticalAlign } from '#core/decks/design.ts'
import type { BackgroundAnimation } from '#core/themes/theme.ts'
import type { Timer } from '#core/timers/timer.ts'
import type { RunStyle, TextBlock, TextFrame } from './text/model.ts'

export const FULL_CANVAS_BOX: Readonly<Rect> = { x: 0, y: 0, w: CANVAS_WIDTH, h: CANVAS_HEIGHT }
export const FULL_BLEED = { box: FULL_CANVAS_BOX, bleed: true } as const

export interface Placed {
  /** Unique within its list. */
  id: string
  box: Rect
  /** Covers the whole host, margins beside the canvas included, instead of its box. */
  bleed?: boolean
  opacity?: number
}

export type TextRole = 'body' | 'caption' | 'songText' | 'bibleText'

export interface TextElement extends Placed {
  kind: 'text'
  role: TextRole
  frame: TextFrame
  blocks: TextBlock[]
}

export interface ShapeElement extends Placed {
  kind: 'shape'
  shape: 'rect' | 'ellipse'
  /** A CSS colour or gradient. */
  fill: string
  radius?: number
  stroke?: { color: string; width: number }
}

export interface ImageElement extends Placed {
  kind: 'image'
  hash: string
  fit: MediaFit
  /** A CSS object position. */
  position?: string
  /** Where the whole image is drawn, in fractions of the box; the box clips it. */
  crop?: Rect
}

export interface VideoElement extends Placed {
  kind: 'video'
  hash: string
  fit: MediaFit
  loop: boolean
  muted: boolean
  volume?: number
}

export interface AnimatedBackgroundElement extends Placed {
  kind: 'animatedBackground'
  animation: BackgroundAnimation
}

export interface QrElement extends Placed {
  kind: 'qr'
  value: string
  fg: string
  bg: string
}

export interface ClockElement extends Placed {
  kind: 'clock'
  format: 'HH:mm' | 'HH:mm:ss'
  style: RunStyle
  align: TextAlign
  /** Centred when absent. */
  verticalAlign?: VerticalAlign
}

export interface TimerElement extends Placed {
  kind: 'timer'
  timer: Timer | null
  style: RunStyle
  align: TextAlign
  overrunColor: string
  backdrop?: { color: string; radius: number; padX: number; padY: number }
}

export interface MessageElement extends Placed {
  kind: 'message'
  text: string
  /** What the text's tokens count from. */
  timers?: readonly Timer[]
  background: string
  padding: { x: number; y: number }
  style: RunStyle
}

export interface LiveElement extends Placed {
  kind: 'live'
  label: string
  deviceId?: string
  fit: MediaFit
}

/** What every layout builds and every view draws. */
export type StageElement =
  | TextElement
  | ShapeElement
  | ImageElement
  | VideoElement
  | AnimatedBackgroundElement
  | QrElement
  | ClockElement
  | TimerElement
  | MessageElement
  | LiveElement

/** "thumbnail" is a still picture, "preview" moves in silence, "output" is the show itself. */
export type StageMode = 'thumbnail' | 'preview' | 'output'

export const backdropElement = (id: string, fill = '#000'): ShapeElement => ({
  id,
  kind: 'shape',
  shape: 'rect',
  fill,
  ...FULL_BLEED,
})
