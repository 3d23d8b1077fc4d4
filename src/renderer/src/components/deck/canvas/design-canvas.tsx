/*
 * Draws one deck slide and lays an editing surface over it. A press on an element box or a handle
 * first goes through takes, which claims the event and focuses the canvas; then begin starts a
 * gesture. useGesture follows the pointer and dispatches the changes, which come back as a new
 * slide in the props. While a text is being edited, its box gives way to an inline editor and the
 * handles are gone. Slide, selection and editing state belong to the parent, so nothing changes
 * here without a dispatch or a callback.
 */
import { type KeyboardEvent, type PointerEvent, type RefObject, useMemo, useRef } from 'react'
import { CANVAS_HEIGHT, CANVAS_WIDTH, type Rect } from '#core/canvas.ts'
import { imageRectInBox, imageRectOf } from '#core/decks/crop.ts'
import type { DeckSlide } from '#core/decks/deck.ts'
import type { DesignElement, DesignElementOf } from '#core/decks/design.ts'
import type { ResizeHandle } from '#core/decks/geometry.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { stageGeometry } from '#render/geometry.ts'
import { useElementSize } from '#render/host.tsx'
import { SlideStage } from '#render/slide-stage/slide-stage.tsx'
import { useT } from '../../../i18n.tsx'
import { useLatest } from '../../../utils/hooks/use-latest.ts'
import { type Dispatch, fieldKey } from '../editor-action.ts'
import { projectedElement, projectedSlide } from '../projected.ts'
import { InlineTextEditor } from './inline-text-editor.tsx'
import { ElementBox, Ghost, Guides, Handles } from './overlay.tsx'
import { useGesture } from './use-gesture.ts'

/** The text that is typed on the slide itself. */
export interface Editing {
  id: string
  /**
   * True selects the whole text when the editor opens; false puts the caret at its end.
   */
  selectAll: boolean
}

interface DesignCanvasProps {
  /**
   * The focusable root. It takes the focus back after a press or an Escape in the text, and the
   * loaded picture is looked up inside it.
   */
  ref: RefObject<HTMLDivElement | null>
  slide: DeckSlide
  theme: PresentationTheme | undefined
  selection: readonly string[]
  snap: boolean
  editing: Editing | null
  dispatch: Dispatch
  onEditText: (id: string) => void
  onEndEdit: () => void
  onKeyDown: (event: KeyboardEvent) => void
}

/** Any other edit in the middle of a gesture would be overwritten by its next move. */
const KEYS_DURING_GESTURE = ['Escape', 'Delete', 'Backspace']

/**
 * Rounds down to whole pixels, so the slide never grows past its room. A width of 0 keeps the
 * stage from being rendered at all.
 */
function useFitBox(container: RefObject<HTMLElement | null>) {
  const room = useElementSize(container)
  const { scale } = stageGeometry(room.width, room.height)
  return { width: Math.floor(CANVAS_WIDTH * scale), height: Math.floor(CANVAS_HEIGHT * scale) }
}

/** Null until the picture has loaded. Thumbnails carry the same id, perhaps with an earlier picture. */
function imageRect(
  { id, box, fit, crop }: DesignElementOf<'image'>,
  canvas: HTMLElement | null,
): Rect | null {
  // A crop already tells where the whole image lies, so the loaded picture is needed only without
  // one.
  if (crop) return imageRectOf(box, crop)
  const picture = canvas?.querySelector<HTMLImageElement>(`img[data-element-id="d-${id}"]`)
  return picture?.naturalWidth ? imageRectInBox(box, fit, picture.naturalWidth, picture.naturalHeight) : null
}

export function DesignCanvas(props: DesignCanvasProps) {
  const { ref, slide, theme, selection, snap, editing, dispatch, onEditText, onEndEdit, onKeyDown } = props
  const t = useT()
  const room = useRef<HTMLDivElement>(null)
  const { width, height } = useFitBox(room)
  // Worked out again from the rounded size, which is also what SlideStage gets, so that boxes and
  // handles line up with the drawn slide. The memo keeps the object the same between renders for
  // the memoised boxes.
  const geometry = useMemo(() => stageGeometry(width, height), [width, height])
  const drawn = useMemo(() => projectedSlide(slide, editing?.id), [slide, editing?.id])
  const elements = slide.design.elements.map(projectedElement)
  const selected = elements.filter(({ id }) => selection.includes(id))
  // Also undefined when the edited element is no longer on the slide; keys then go to the canvas
  // again.
  const typed = elements.find(({ id }) => id === editing?.id)
  const { aids, begin, isRunning } = useGesture({ elements, scale: geometry.scale, snap, dispatch })

  const focus = () => ref.current?.focus({ preventScroll: true })
  const select = (ids: readonly string[]) => dispatch({ type: 'select', ids })

  // Accepts the primary button only, and no second press while a gesture runs. A press that is
  // taken must not bubble, or the root's own handler would clear the selection that was just made.
  function takes(event: PointerEvent): boolean {
    if (event.button !== 0 || isRunning()) return false
    event.stopPropagation()
    focus()
    return true
  }

  /** Alt on an image moves its frame and its picture against each other. */
  function framing({ altKey }: PointerEvent, element: DesignElement) {
    // Null leaves the press to a plain drag or resize. An uncropped image that has not loaded ends
    // up there too, because its place on the canvas cannot be worked out yet.
    if (!altKey || element.kind !== 'image') return null
    const image = imageRect(element, ref.current)
    return image && { element, image }
  }

  // ElementBox is memoised, so a handler with a new identity on each render would defeat that.
  const pressElement = useLatest((event: PointerEvent, element: DesignElement) => {
    if (!takes(event)) return
    const wasSelected = selection.includes(element.id)
    // With a modifier the press changes the selection and starts no gesture: from [a, b], a press
    // on b leaves [a] and a press on c gives [a, b, c].
    if (event.shiftKey || event.metaKey || event.ctrlKey) {
      return select(wasSelected ? selection.filter((id) => id !== element.id) : [...selection, element.id])
    }
    if (!wasSelected) select([element.id])
    // The select above does not change `selected` within this call, so a newly pressed element is
    // moved by its own object. One that was already selected takes the whole selection along.
    const moved = wasSelected ? selected : [element]
    // A pan needs a single element. With two images selected, Alt drags both, and while it is held
    // the drag does not snap.
    const framed = moved.length === 1 && framing(event, element)
    begin(event, framed ? { kind: 'pan', ...framed } : { kind: 'drag', moved })
  })

  function pressHandle(event: PointerEvent, element: DesignElement, handle: ResizeHandle) {
    if (!takes(event)) return
    // Alt counts at the press: it picks crop or resize for the whole gesture, and letting go of it
    // midway does not switch.
    const framed = framing(event, element)
    begin(event, framed ? { kind: 'crop', handle, ...framed } : { kind: 'resize', element, handle })
  }

  // The editor's wrapper carries the attribute, so a press beside the text but within the wrapper
  // neither ends the edit nor clears the selection.
  const inText = ({ target }: PointerEvent) =>
    target instanceof Element && !!target.closest('[data-inline-text]')

  function handOver(event: KeyboardEvent) {
    // During a gesture, keys outside the list are cancelled. Keys typed into the text area bubble
    // up to here as well, and without the check on `typed` a Backspace in the text would also be
    // handled as a canvas key.
    if (isRunning() && !KEYS_DURING_GESTURE.includes(event.key)) event.preventDefault()
    else if (!typed) onKeyDown(event)
  }

  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- an application takes its own keys
    <div
      ref={ref}
      role="application"
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- and so needs the focus
      tabIndex={0}
      aria-label={t('deckEditor.canvas')}
      aria-roledescription={t('deckEditor.canvasRole')}
      onKeyDown={handOver}
      onPointerDownCapture={(event) => typed && !inText(event) && onEndEdit()}
      onPointerDown={(event) => !inText(event) && takes(event) && select([])}
      className="relative min-h-0 flex-1 overflow-clip bg-well -outline-offset-2 select-none"
    >
      <div ref={room} className="absolute inset-5 flex items-center justify-center">
        {width > 0 && (
          <SlideStage
            slide={drawn}
            frameKey={slide.id}
            theme={theme}
            itemType="deck"
            width={width}
            height={height}
            className="shrink-0 ring-1 ring-line-strong"
            // Handles at and beyond the edge must stay in reach. The slide clips itself.
            style={{ overflow: 'visible' }}
          >
            {aids?.ghost && <Ghost {...aids.ghost} geometry={geometry} />}
            {elements.map(
              (element) =>
                element !== typed && (
                  <ElementBox
                    key={element.id}
                    element={element}
                    geometry={geometry}
                    selected={selected.includes(element)}
                    onPress={pressElement}
                    onEditText={onEditText}
                  />
                ),
            )}
            {editing && typed?.kind === 'text' && (
              <InlineTextEditor
                key={typed.id}
                element={typed}
                geometry={geometry}
                selectAll={editing.selectAll}
                onChange={(text) =>
                  dispatch({
                    type: 'updateElement',
                    id: typed.id,
                    patch: { text },
                    key: fieldKey(typed.id, 'text'),
                  })
                }
                onBlur={onEndEdit}
                onExit={focus}
              />
            )}
            <Handles
              element={(!typed && selected.length === 1 && selected[0]) || null}
              geometry={geometry}
              onPress={pressHandle}
            />
            {aids && <Guides {...aids} geometry={geometry} />}
          </SlideStage>
        )}
      </div>
    </div>
  )
}
