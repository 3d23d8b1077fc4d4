/** Every box and size of a slide is in pixels of this canvas, whatever the output's resolution. */
export const CANVAS_WIDTH = 1920
export const CANVAS_HEIGHT = 1080

export interface Rect {
  x: number
  y: number
  w: number
  h: number
}
