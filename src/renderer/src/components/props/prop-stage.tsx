/*
 * Draws a prop through the slide renderer, with no slide and no background, in the aspect ratio of
 * the output. A null prop leaves the stage empty.
 */
import { useMemo } from 'react'
import type { PropDef } from '#core/show/prop.ts'
import { SlideStage, type SlideStageProps } from '#render/slide-stage/slide-stage.tsx'
import { useStore } from '../../store/state.ts'

/** One prop on an empty screen. */
export function PropStage({
  prop,
  ...stage
}: { prop: PropDef | null } & Pick<SlideStageProps, 'mode' | 'className'>) {
  const aspect = useStore((state) => state.outputAspectRatio)
  // Keeps the same array between renders until the prop changes.
  const props = useMemo(() => (prop ? [prop] : []), [prop])
  return <SlideStage {...stage} slide={null} aspectRatio={aspect} layers={{ background: false, props }} />
}
