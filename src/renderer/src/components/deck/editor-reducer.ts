/*
 * Computes the next editor state from an action, leaving the given state untouched. Changes to
 * slides and elements go through small helpers that copy the path from the deck down to the
 * changed part and share the rest. Their result goes to record, which makes it an undo step;
 * selecting elements or switching slides bypasses it. A key given to record lets a run of changes
 * merge into one step, and setting lastKey to null ends the run.
 */
import type { Rect } from '#core/canvas.ts'
import type { DeckSlide } from '#core/decks/deck.ts'
import type { DesignElement } from '#core/decks/design.ts'
import { alignBox, moveBox, reorderStep, reorderToEnd, unionBox } from '#core/decks/geometry.ts'
import { DECK_LIMITS } from '#core/limits.ts'
import { compact } from '#core/parse.ts'
import { newId } from '../../utils/ids.ts'
import type { EditorAction } from './editor-action.ts'
import { activeSlide, type EditorState, record, redo, selectedElements, undo } from './editor-state.ts'
import { projectedElement } from './projected.ts'

const PASTE_OFFSET = 24

/**
 * Returns just the changed part of the state, so that callers can add a slideId or selection
 * before they record it.
 */
const withSlides = ({ deck }: EditorState, slides: DeckSlide[]) => ({ deck: { ...deck, slides } })

/**
 * The slide is found by its id, so the replacement must keep the id of the active slide; the other
 * slides stay the same objects.
 */
function withActiveSlide(state: EditorState, next: DeckSlide) {
  return withSlides(
    state,
    state.deck.slides.map((slide) => (slide.id === next.id ? next : slide)),
  )
}

function withElements(state: EditorState, elements: DesignElement[]) {
  const slide = activeSlide(state)
  return withActiveSlide(state, { ...slide, design: { ...slide.design, elements } })
}

const withEach = (state: EditorState, change: (element: DesignElement) => DesignElement) =>
  withElements(state, activeSlide(state).design.elements.map(change))

/** From where the element is seen, which for a box outside the limits is not where the draft has it. */
const withSelectedBoxes = (state: EditorState, change: (box: Rect) => Rect) =>
  withEach(state, (element) =>
    state.selection.includes(element.id)
      ? { ...element, box: change(projectedElement(element).box) }
      : element,
  )

function insertSlide(state: EditorState, slide: DeckSlide, after: DeckSlide): EditorState {
  const { slides } = state.deck
  if (slides.length >= DECK_LIMITS.slides) return state
  // The slide to insert after must be an object from this very deck. A copy would not be found,
  // and -1 + 1 would put the new slide first.
  const inserted = slides.toSpliced(slides.indexOf(after) + 1, 0, slide)
  // The selection is cleared because its ids belong to the slide that is being left.
  return record(state, { ...withSlides(state, inserted), slideId: slide.id, selection: [] })
}

/**
 * The elements get new ids as well as the slide. Their nested values stay shared with the source,
 * which is sound as long as edits replace values instead of changing them.
 */
function copyOfSlide(slide: DeckSlide): DeckSlide {
  const elements = slide.design.elements.map((element) => ({ ...element, id: newId('el') }))
  return { ...slide, id: newId('slide'), design: { ...slide.design, elements } }
}

function deleteSlide(state: EditorState, index: number): EditorState {
  const slides = state.deck.slides.toSpliced(index, 1)
  // After the removal the following slide has moved to the same index. If the deleted one was
  // last, the new last slide is taken, and a sole slide has no successor and stays.
  const successor = slides[index] ?? slides.at(-1)
  // An unknown id arrives as -1, for which toSpliced has dropped the last slide from the copy;
  // returning here discards that copy.
  if (index < 0 || !successor) return state
  const wasActive = state.deck.slides[index] === activeSlide(state)
  // Deleting a slide that is not active leaves the active one and its selection alone.
  return record(state, {
    ...withSlides(state, slides),
    ...(wasActive && { slideId: successor.id, selection: [] }),
  })
}

/** Appends as many as the slide has room for, and selects them. */
function append(state: EditorState, offered: readonly DesignElement[]): EditorState {
  const { elements } = activeSlide(state).design
  // Without the lower bound of 0, a slide over the limit would give a negative end: slice(0, -2)
  // of five elements would still add three.
  const added = offered.slice(0, Math.max(0, DECK_LIMITS.elements - elements.length))
  if (added.length === 0) return state
  return record(state, {
    ...withElements(state, [...elements, ...added]),
    selection: added.map(({ id }) => id),
  })
}

const copyOfElement = (element: DesignElement): DesignElement => ({
  ...element,
  id: newId('el'),
  box: moveBox(element.box, PASTE_OFFSET, PASTE_OFFSET),
})

/** A refused action answers with the very state that it was given. */
export function editorReducer(state: EditorState, action: EditorAction): EditorState {
  const { deck, selection } = state
  const slide = activeSlide(state)
  const { elements } = slide.design
  const indexOf = (id: string) => deck.slides.findIndex((other) => other.id === id)

  switch (action.type) {
    case 'setName':
      // The fixed key makes typing a name one undo step instead of one for each letter.
      return record(state, { deck: { ...deck, name: action.name } }, 'name')
    case 'selectSlide':
      if (action.id === slide.id || indexOf(action.id) < 0) return state
      // Ending the run here keeps nudges on two slides apart, since they all use the same key.
      return { ...state, slideId: action.id, selection: [], lastKey: null }
    case 'addSlide':
      return insertSlide(state, action.slide, slide)
    case 'duplicateSlide': {
      const source = deck.slides[indexOf(action.id)]
      return source ? insertSlide(state, copyOfSlide(source), source) : state
    }
    case 'deleteSlide':
      return deleteSlide(state, indexOf(action.id))
    case 'moveSlide': {
      const from = indexOf(action.id)
      const moved = deck.slides[from]
      // A target outside the list, -1 included, reads as undefined, so the move is refused.
      if (!moved || !deck.slides[from + action.delta]) return state
      // The target index applies to the list without the moved slide: in [a, b, c], a with delta 2
      // leaves [b, c] and goes in at 2, giving [b, c, a].
      return record(
        state,
        withSlides(state, deck.slides.toSpliced(from, 1).toSpliced(from + action.delta, 0, moved)),
      )
    }
    case 'updateSlide': {
      // A patch field that is undefined overrides the slide's own value, which is how a field is
      // cleared. The label then becomes empty text, while blank notes or a duration of 0 are
      // removed altogether.
      const { label = '', notes, duration } = { ...slide, ...action.patch }
      const next = compact({ ...slide, label, notes: notes || undefined, duration: duration || undefined })
      return record(state, withActiveSlide(state, next), action.key)
    }
    case 'setBackground': {
      const design = { ...slide.design, background: action.background }
      return record(state, withActiveSlide(state, { ...slide, design }), action.key)
    }
    case 'addElement':
      return append(state, [action.element])
    case 'updateElement': {
      const patched = (element: DesignElement) => {
        const { id, kind } = element
        // The id and kind come after the patch, so a patch cannot change what the element is or
        // break the selection that refers to it.
        return id === action.id
          ? (compact({ ...element, ...action.patch, id, kind }) as DesignElement)
          : element
      }
      return record(state, withEach(state, patched), action.key)
    }
    case 'setBoxes': {
      const placed = (element: DesignElement) => {
        const box = action.boxes.get(element.id)
        return box ? { ...element, box } : element
      }
      return record(state, withEach(state, placed), action.key)
    }
    case 'setCrop': {
      const { id, box, crop } = action
      // Box and crop change in one action, so an undo never separates them. Elements that are not
      // images are left as they are.
      const cropped = (element: DesignElement) =>
        element.id === id && element.kind === 'image' ? { ...element, box, crop } : element
      return record(state, withEach(state, cropped), action.key)
    }
    case 'nudge': {
      if (selection.length === 0) return state
      const nudged = (box: Rect) => moveBox(box, action.dx, action.dy)
      // Arrow presses in a row merge into one step until something else, such as a new selection,
      // ends the run.
      return record(state, withSelectedBoxes(state, nudged), 'nudge')
    }
    case 'select': {
      // Ids that the active slide does not have are dropped, since the selection must refer to
      // existing elements.
      const known = action.ids.filter((id) => elements.some((element) => element.id === id))
      return { ...state, selection: known, lastKey: null }
    }
    case 'deleteSelected': {
      if (selection.length === 0) return state
      const kept = elements.filter(({ id }) => !selection.includes(id))
      // Emptied together with the deletion, or it would keep the ids of elements that are gone.
      return record(state, { ...withElements(state, kept), selection: [] })
    }
    case 'duplicateSelected':
      return append(state, selectedElements(state).map(copyOfElement))
    case 'paste':
      // New ids let elements be pasted into the slide they were copied from without a clash.
      return append(state, action.elements.map(copyOfElement))
    case 'reorder': {
      if (selection.length === 0) return state
      const { to } = action
      const reorder = to === 'up' || to === 'down' ? reorderStep : reorderToEnd
      return record(
        state,
        withElements(state, reorder(elements, new Set(selection), to === 'up' || to === 'front')),
      )
    }
    case 'align': {
      const group = unionBox(selectedElements(state).map((element) => projectedElement(element).box))
      if (!group) return state
      // Several elements align on the box around them all; a single one gets no group and aligns
      // on the canvas, as its own box would leave it in place.
      const aligned = (box: Rect) => alignBox(box, action.kind, selection.length > 1 ? group : undefined)
      return record(state, withSelectedBoxes(state, aligned))
    }
    case 'undo':
      return undo(state)
    case 'redo':
      return redo(state)
    case 'endGesture':
      // With no run open the same state goes back, and React can skip the render.
      return state.lastKey === null ? state : { ...state, lastKey: null }
  }
}
