/*
 * Builds the elements that lie over a slide or replace it: the message band and the timers.
 * timerElement is the common builder, which merges a partial style over TIMER_TEXT_STYLE, and
 * screenTimer calls it with one of two layouts. Positions are in canvas pixels, on a canvas of
 * 1920 by 1080.
 */
import type { Rect } from '#core/canvas.ts'
import type { TextAlign } from '#core/decks/design.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import type { Timer } from '#core/timers/timer.ts'
import { FULL_CANVAS_BOX, type MessageElement, type TimerElement } from '../elements.ts'
import { type RunStyle, SYSTEM_FONT, UNADORNED } from '../text/model.ts'
import { themeLook } from './theme-look.ts'

export const BACKDROP_COLOR = 'rgba(0,0,0,0.55)'
export const OVERRUN_COLOR = '#ff4d4f'

export const TIMER_TEXT_STYLE: RunStyle = {
  ...UNADORNED,
  fontFamily: SYSTEM_FONT,
  fontSize: 160,
  fontWeight: 700,
  color: '#ffffff',
  lineHeight: 1,
}

/**
 * The right edge is 1232 + 640 = 1872, which leaves 48 px to the canvas edge, the same as at the
 * top.
 */
const TIMER_CORNER: Rect = { x: 1232, y: 48, w: 640, h: 140 }

const MESSAGE_BAND = {
  id: 'message',
  kind: 'message',
  box: { x: 0, y: 840, w: 1920, h: 240 },
  background: 'rgba(0,0,0,0.72)',
  padding: { x: 58, y: 23 },
  style: {
    ...UNADORNED,
    fontFamily: SYSTEM_FONT,
    fontSize: 46,
    fontWeight: 600,
    color: '#fff',
    lineHeight: 1.25,
  },
} as const

/**
 * Null, undefined and empty text all give an empty list, so callers can spread the result without
 * a check. An empty timers array is left out like a missing one.
 */
export function messageBand(text: string | null | undefined, timers?: readonly Timer[]): MessageElement[] {
  if (!text) return []
  return [timers?.length ? { ...MESSAGE_BAND, text, timers } : { ...MESSAGE_BAND, text }]
}

interface TimerOptions {
  id?: string
  align?: TextAlign
  style?: Partial<RunStyle>
  overrunColor?: string
}

/**
 * A null timer still gives an element, with the id 'timer-none' unless the options name one.
 */
export function timerElement(timer: Timer | null, box: Rect, options: TimerOptions = {}): TimerElement {
  const {
    id = `timer-${timer?.id ?? 'none'}`,
    align = 'center',
    style,
    overrunColor = OVERRUN_COLOR,
  } = options
  return { id, kind: 'timer', timer, box, style: { ...TIMER_TEXT_STYLE, ...style }, align, overrunColor }
}

/** `full`: no slide is shown, so the timer has the screen to itself. */
export function screenTimer(timer: Timer, theme: PresentationTheme, full: boolean): TimerElement {
  const id = 'screen-timer'
  if (full) {
    const { fontFamily, fontWeight, color, shadow } = themeLook(theme).primary
    // The theme's weight is raised to at least 600: 400 becomes 600, while 800 stays.
    const style = { fontFamily, fontSize: 300, fontWeight: Math.max(600, fontWeight), color, shadow }
    return timerElement(timer, FULL_CANVAS_BOX, { id, style })
  }
  return {
    ...timerElement(timer, TIMER_CORNER, { id, align: 'right', style: { fontSize: 84 } }),
    backdrop: { color: BACKDROP_COLOR, radius: 28, padX: 32, padY: 10 },
  }
}
