import type { Rect } from '#core/canvas.ts'
import type { DeckSlide } from '#core/decks/deck.ts'
import type { DesignBackground, DesignElement } from '#core/decks/design.ts'
import type { AlignKind } from '#core/decks/geometry.ts'

/** A field given as undefined is removed. */
type Patch<T> = T extends unknown ? { [Field in keyof T]?: T[Field] | undefined } : never

export type SlidePatch = Patch<Pick<DeckSlide, 'label' | 'notes' | 'duration'>>
export type ElementPatch = Patch<DesignElement>

/** A run of changes with one key is one undo step. */
interface Merging {
  key?: string | undefined
}

export type EditorAction =
  | { type: 'setName'; name: string }
  | { type: 'selectSlide' | 'duplicateSlide' | 'deleteSlide'; id: string }
  | { type: 'addSlide'; slide: DeckSlide }
  | { type: 'moveSlide'; id: string; delta: number }
  | ({ type: 'updateSlide'; patch: SlidePatch } & Merging)
  | ({ type: 'setBackground'; background: DesignBackground } & Merging)
  | { type: 'addElement'; element: DesignElement }
  | ({ type: 'updateElement'; id: string; patch: ElementPatch } & Merging)
  | ({ type: 'setBoxes'; boxes: ReadonlyMap<string, Rect> } & Merging)
  | ({ type: 'setCrop'; id: string; box: Rect; crop: Rect } & Merging)
  | { type: 'nudge'; dx: number; dy: number }
  | { type: 'select'; ids: readonly string[] }
  | { type: 'paste'; elements: readonly DesignElement[] }
  | { type: 'reorder'; to: 'up' | 'down' | 'front' | 'back' }
  | { type: 'align'; kind: AlignKind }
  | { type: 'deleteSelected' | 'duplicateSelected' | 'undo' | 'redo' | 'endGesture' }

export type Dispatch = (action: EditorAction) => void

/** The merge key of one field of a slide or an element. Without a field each change is a step. */
export const fieldKey = (id: string, field: string | undefined): string | undefined =>
  field && `${id}:${field}`
