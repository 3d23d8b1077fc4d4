/*
 * Divides the canvas among the parts of the stage display. The message takes a band across the
 * top, the clock and the timer a row under it, and what is left goes to notes and slides. Each
 * step cuts a piece from `body` and passes on the rest, so the order of the steps decides who
 * gives up room.
 */
import { CANVAS_HEIGHT, CANVAS_WIDTH, type Rect } from '#core/canvas.ts'
import type { StageLook } from '#core/outputs/look.ts'

/** A missing region is not drawn. */
export type StageRegions = Partial<Record<'message' | 'clock' | 'timer' | 'current' | 'next' | 'notes', Rect>>

const MARGIN = 48
const GAP = 32
const MESSAGE_HEIGHT = 160
const CLOCK_ROW_HEIGHT = 210
const NOTES_STRIP_HEIGHT = 250
const NOTES_COLUMN_WIDTH = 600
const CLOCK_SHARE = 0.42
const CURRENT_SHARE = 0.6

/** Cuts an area in two with a gap between; `first` says how much of the room the first part takes. */
type Cut = (area: Rect, first: (room: number) => number) => [Rect, Rect]

/**
 * The second part gets the remainder instead of its own rounded share, so both parts and the gap
 * add up to the area exactly.
 */
const sideBySide: Cut = (area, first) => {
  const w = first(area.w - GAP)
  return [
    { ...area, w },
    { ...area, x: area.x + w + GAP, w: area.w - w - GAP },
  ]
}

const stacked: Cut = (area, first) => {
  const h = first(area.h - GAP)
  return [
    { ...area, h },
    { ...area, y: area.y + h + GAP, h: area.h - h - GAP },
  ]
}

const share = (fraction: number) => (room: number) => Math.round(room * fraction)

export function stageRegions(look: StageLook, present: { message: boolean; timer: boolean }): StageRegions {
  const { showClock, showCurrent, showNext, showNotes } = look
  const isSplit = look.layout === 'split'
  const regions: StageRegions = {}

  if (present.message) regions.message = { x: 0, y: 0, w: CANVAS_WIDTH, h: MESSAGE_HEIGHT }
  const top = present.message ? MESSAGE_HEIGHT + GAP : MARGIN
  let body: Rect = { x: MARGIN, y: top, w: CANVAS_WIDTH - 2 * MARGIN, h: CANVAS_HEIGHT - MARGIN - top }

  if (showClock || present.timer) {
    const [row, rest] = stacked(body, () => CLOCK_ROW_HEIGHT)
    // Of 1824 the gap leaves 1792, so the clock gets 753 and the timer 1039.
    if (showClock && present.timer) [regions.clock, regions.timer] = sideBySide(row, share(CLOCK_SHARE))
    else regions[showClock ? 'clock' : 'timer'] = row
    body = rest
  }

  // Without slides the notes fill the whole body.
  if (!showCurrent && !showNext) return showNotes ? { ...regions, notes: body } : regions
  // The split layout puts the notes in a strip below, the stacked one in a column on the right.
  if (showNotes) {
    ;[body, regions.notes] = isSplit
      ? stacked(body, (room) => room - NOTES_STRIP_HEIGHT)
      : sideBySide(body, (room) => room - NOTES_COLUMN_WIDTH)
  }
  // A slide shown alone takes the room of both.
  if (!showCurrent || !showNext) return { ...regions, [showCurrent ? 'current' : 'next']: body }
  const [current, next] = (isSplit ? sideBySide : stacked)(body, share(CURRENT_SHARE))
  return { ...regions, current, next }
}
