// The draft of the deck editor, and its history. A change replaces only the records on the way to what it changes,
// so a step is cheap to keep, and undoing every step gives back the very deck that was opened.
import type { DeckSlide, SlideDeck } from '#core/decks/deck.ts'
import type { DesignElement } from '#core/decks/design.ts'

export const HISTORY_MAX = 100

export interface Snapshot {
  deck: SlideDeck
  slideId: string
  selection: readonly string[]
}

export interface EditorState extends Snapshot {
  /** Oldest first. */
  past: readonly Snapshot[]
  /** The next redo first. */
  future: readonly Snapshot[]
  /** A change with this key joins the last step instead of opening one. */
  lastKey: string | null
}

export const activeSlide = ({ deck, slideId }: Pick<Snapshot, 'deck' | 'slideId'>): DeckSlide =>
  deck.slides.find(({ id }) => id === slideId) ?? deck.slides[0]!

/** In stacking order. */
export const selectedElements = (state: Snapshot): DesignElement[] =>
  activeSlide(state).design.elements.filter(({ id }) => state.selection.includes(id))

export function initEditor(deck: SlideDeck, slideId: string | null): EditorState {
  const { id } = activeSlide({ deck, slideId: slideId ?? '' })
  return { deck, slideId: id, selection: [], past: [], future: [], lastKey: null }
}

const snapshotOf = ({ deck, slideId, selection }: Snapshot): Snapshot => ({ deck, slideId, selection })

export function record(
  state: EditorState,
  change: Partial<Snapshot>,
  key: string | null = null,
): EditorState {
  const merges = key !== null && key === state.lastKey
  const past = merges ? state.past : [...state.past, snapshotOf(state)].slice(-HISTORY_MAX)
  return { ...state, ...change, past, future: [], lastKey: key }
}

export function undo(state: EditorState): EditorState {
  const step = state.past.at(-1)
  if (!step) return state
  return {
    ...step,
    past: state.past.slice(0, -1),
    future: [snapshotOf(state), ...state.future],
    lastKey: null,
  }
}

export function redo(state: EditorState): EditorState {
  const [step, ...future] = state.future
  return step ? { ...step, past: [...state.past, snapshotOf(state)], future, lastKey: null } : state
}
