/*
 * Holds the look that the stage regions share: a palette, builders for run styles and a builder
 * for a text element. The frame from stageText lets fitting shrink its runs to 0.2 of their size,
 * so a run of 112 px can go down to 22.4 px.
 */
import type { TextElement } from '../elements.ts'
import { OVERRUN_COLOR } from '../layout/overlays.ts'
import { PLAIN_FONT, type RunStyle, type TextBlock, type TextFrame, UNADORNED } from '../text/model.ts'

/** Those on stage are better served by small words than by missing ones. */
export const STAGE_MIN_SCALE = 0.2

export const STAGE_PALETTE = {
  background: '#000000',
  text: '#ffffff',
  secondaryText: '#8fd3ff',
  nextText: '#d6d6d6',
  caption: '#9a9a9a',
  panel: '#121212',
  panelBorder: '#2c2c2c',
  notes: '#ffe7a3',
  clock: '#ffffff',
  timer: '#ffffff',
  timerWarning: '#ffb020',
  timerOverrun: OVERRUN_COLOR,
  messageBg: '#ffd400',
  messageText: '#000000',
  chords: '#ffb366',
} as const

/**
 * The rest is spread last, so a caller can replace any of these defaults, the weight and line
 * height included.
 */
export const stageRun = (fontSize: number, color: string, rest?: Partial<RunStyle>): RunStyle => ({
  ...UNADORNED,
  fontFamily: PLAIN_FONT,
  fontSize,
  fontWeight: 700,
  color,
  lineHeight: 1.15,
  ...rest,
})

export const captionRun = (fontSize: number, color: string = STAGE_PALETTE.caption): RunStyle =>
  stageRun(fontSize, color, { letterSpacing: 0.06, textTransform: 'uppercase' })

/** Text that fills a region of this size. */
export const stageText = (
  w: number,
  h: number,
  blocks: TextBlock[],
  frame?: Partial<TextFrame>,
): TextElement => ({
  id: 'stage-text',
  kind: 'text',
  role: 'body',
  box: { x: 0, y: 0, w, h },
  frame: {
    align: 'center',
    verticalAlign: 'center',
    padding: { x: 0, y: 0 },
    lineGap: 0.08,
    blockGap: 0.5,
    minScale: STAGE_MIN_SCALE,
    ...frame,
  },
  blocks,
})
