import type { Slide } from '../slide.ts'
import type { PresentationTheme } from '../themes/theme.ts'
import type { PropDef } from './prop.ts'
import { initialSnapshot, type PresentationSnapshot } from './snapshot.ts'

export type VideoOnBlack = 'pause' | 'keep-playing'

/** The snapshot with everything resolved that a receiver draws. Its transition is the program item's, if that has one. */
export interface PresentationState extends PresentationSnapshot {
  slide: Slide | null
  backgroundMedia: Slide | null
  props: PropDef[]
  itemTitle?: string
  /** Absent only when the library has no theme. */
  theme?: PresentationTheme
  videoOnBlack: VideoOnBlack
  nextSlide: Slide | null
  nextItemTitle?: string
  /** Missing means false. */
  nextIsEnd?: boolean
  notes: string | null
  /** The main process's clock when the state was built. */
  now: number
}

export function emptyPresentationState(): PresentationState {
  return {
    ...initialSnapshot(),
    slide: null,
    backgroundMedia: null,
    props: [],
    videoOnBlack: 'pause',
    nextSlide: null,
    notes: null,
    now: 0,
  }
}
