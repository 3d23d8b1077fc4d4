/*
 * Draws a list of stage elements in two groups. Those with `bleed` go straight into the host, and
 * the rest follow inside one `ScaledCanvas`, so they lie on top.
 */
import type { StageElement, StageMode } from '../elements.ts'
import type { StageGeometry } from '../geometry.ts'
import { ScaledCanvas } from '../host.tsx'
import { ElementView } from '../views/element-view.tsx'

export interface Drawing {
  geometry: StageGeometry
  mode: StageMode
  paused: boolean
}

/** Bled elements fill the host, and lie under those that are placed on the canvas. */
export function ElementsLayer({
  elements,
  geometry,
  mode,
  paused,
}: Drawing & { elements: readonly StageElement[] }) {
  const draw = (el: StageElement) => <ElementView key={el.id} el={el} mode={mode} paused={paused} />
  // Within each group the elements keep their order in the list, and with none placed no canvas is
  // made.
  const placed = elements.filter(({ bleed }) => !bleed)
  return (
    <>
      {elements.filter(({ bleed }) => bleed).map(draw)}
      {placed.length > 0 && <ScaledCanvas geometry={geometry}>{placed.map(draw)}</ScaledCanvas>}
    </>
  )
}
