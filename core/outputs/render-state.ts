import type { Rect } from '../canvas.ts'
import type { PresentationState } from '../show/state.ts'
import type { CustomFont } from '../themes/custom-font.ts'
import type { OutputKind } from './config.ts'
import type { LowerThirdLook, StageLook } from './look.ts'

export interface OutputBlock {
  id: string
  name: string
  kind: OutputKind
  mask: Rect | null
  stage: StageLook | null
  lowerThird: LowerThirdLook | null
  transparent: boolean
  /** Present only when the library has custom fonts. */
  fonts?: CustomFont[]
}

/** The presentation as one output shows it. */
export interface OutputRenderState extends PresentationState {
  output: OutputBlock
}

/** The captions of a stage output, already translated: output pages carry no catalogue. */
export interface StageLabels {
  next: string
  notes: string
  end: string
}
