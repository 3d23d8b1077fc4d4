// The measures of a grid of cards, in one place: a group that is not drawn takes its height from them.
import type { CSSProperties } from 'react'

const PADDING = 12
const COLUMN_GAP = 10
const ROW_GAP = 12
export const STRIP_HEIGHT = 24

/** Empty columns stay, so that grids of one width have cards of one size. */
export const thumbColumns = (thumbSize: number): string =>
  `repeat(auto-fill, minmax(min(100%, ${thumbSize}px), 1fr))`

export const cardGridStyle = (thumbSize: number): CSSProperties => ({
  gridTemplateColumns: thumbColumns(thumbSize),
  gap: `${ROW_GAP}px ${COLUMN_GAP}px`,
  padding: PADDING,
})

/** The custom properties that `cardGridHeight` reads, for a pane of this width. */
export function cardMeasures(
  paneWidth: number,
  thumbSize: number,
  aspectRatio: number,
): Record<string, string> {
  const room = paneWidth - 2 * PADDING + COLUMN_GAP
  const columns = Math.max(1, Math.floor(room / (thumbSize + COLUMN_GAP)))
  const pictureHeight = (room / columns - COLUMN_GAP) / aspectRatio
  return { '--columns': `${columns}`, '--card-row': `${pictureHeight + STRIP_HEIGHT + ROW_GAP}px` }
}

export const cardGridHeight = (pages: number): string =>
  `calc(round(up, ${pages} / var(--columns), 1) * var(--card-row) + ${2 * PADDING - ROW_GAP}px)`
