/*
 * Puts the deck editor together and holds what is not part of the deck: the snap switch, the text
 * being typed in, and the clipboard. Deck, selection and history come in as state and change
 * through dispatch. Keys on the canvas become commands, of which copying and typing are handled
 * here and the rest dispatched, while undo and redo are heard on the whole document.
 */
import { type KeyboardEvent, use, useRef, useState } from 'react'
import type { DesignElement, DesignElementKind } from '#core/decks/design.ts'
import { DECK_LIMITS } from '#core/limits.ts'
import { useT } from '../../i18n.tsx'
import { pickMedia } from '../../store/media.ts'
import { notify } from '../../store/toasts.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'
import { useListener } from '../../utils/hooks/use-listener.ts'
import { isEditableTarget } from '../../utils/input/keyboard.ts'
import { isTopLayer, ModalLayerContext } from '../../utils/input/modal-stack.ts'
import { useActiveTheme } from '../themes/use-active-theme.ts'
import { DesignCanvas, type Editing } from './canvas/design-canvas.tsx'
import { newElement } from './defaults.ts'
import type { Dispatch } from './editor-action.ts'
import { canvasCommand, historyCommand } from './editor-keys.ts'
import { activeSlide, type EditorState } from './editor-state.ts'
import { Inspector } from './inspector/inspector.tsx'
import { SlideList } from './slide-list.tsx'
import { Toolbar } from './toolbar.tsx'

/** Outlives the editor, so that elements can be taken to another deck. They never change, so they need no copying. */
let clipboard: readonly DesignElement[] = []
const copy = (elements: readonly DesignElement[]) => (clipboard = elements)

/** On a button the browser would undo the last typing in some text field instead, unseen. */
function useHistoryKeys(dispatch: Dispatch): void {
  const layer = use(ModalLayerContext)
  function onKeyDown(event: globalThis.KeyboardEvent) {
    // A select has no typing to undo, so the deck's history answers there; in other editable
    // fields the keys stay with the browser.
    const typing = isEditableTarget(event.target) && !(event.target instanceof HTMLSelectElement)
    // Also stands back when another handler has taken the key or a layer lies above the editor.
    const command = !typing && !event.defaultPrevented && isTopLayer(layer) && historyCommand(event)
    if (!command) return
    event.preventDefault()
    dispatch(command)
  }
  useListener(document, 'keydown', onKeyDown, { active: true })
}

/** The three columns of the deck editor: slides, canvas and properties. */
export function Workbench({ state, dispatch }: { state: EditorState; dispatch: Dispatch }) {
  const t = useT()
  const theme = useActiveTheme()
  const canvas = useRef<HTMLDivElement>(null)
  const qrField = useRef<HTMLInputElement>(null)
  const [snap, setSnap] = useState(true)
  const [editing, setEditing] = useState<Editing | null>(null)
  const slide = activeSlide(state)
  // False once the slide holds exactly the limit, so the last allowed element still goes in.
  const hasRoom = slide.design.elements.length < DECK_LIMITS.elements
  useHistoryKeys(dispatch)

  const add = useLatest((kind: DesignElementKind, value?: string) => {
    if (!hasRoom) return notify(t('deckEditor.elementLimit', { max: DECK_LIMITS.elements }), 'error')
    const element = newElement(kind, value)
    dispatch({ type: 'addElement', element })
    // New text opens with its placeholder selected, so the first key replaces it. Any other kind
    // ends typing that was under way.
    setEditing(kind === 'text' ? { id: element.id, selectAll: true } : null)
    if (kind === 'text') return
    // The wait lets React render the inspector first, since a field for the new code may not exist
    // yet. Without one the canvas takes the focus.
    requestAnimationFrame(() => {
      const field = kind === 'qr' ? qrField.current : null
      ;(field ?? canvas.current)?.focus()
      field?.select()
    })
  })

  const onAdd = useLatest((kind: DesignElementKind, shape?: string) => {
    if (kind === 'image') void pickMedia(kind).then((record) => record && add(kind, record.hash))
    else add(kind, kind === 'text' ? t('deckEditor.newText') : kind === 'qr' ? 'https://' : shape)
  })

  // Existing text opens without being selected, so that a key does not wipe it.
  const typeText = useLatest((id: string) => {
    dispatch({ type: 'select', ids: [id] })
    setEditing({ id, selectAll: false })
  })

  // Both steps are needed: editing is local to this component, the gesture belongs to the editor
  // state.
  function endTyping() {
    setEditing(null)
    dispatch({ type: 'endGesture' })
  }

  // A key without a command is left to the browser. Copy and typeText never reach dispatch as they
  // are, because they change the clipboard and the local editing state.
  function onCanvasKey(event: KeyboardEvent) {
    const command = canvasCommand(event, state, clipboard)
    if (!command) return
    event.preventDefault()
    if (command.type === 'copy') copy(command.elements)
    else if (command.type === 'typeText') typeText(command.id)
    else dispatch(command)
  }

  return (
    <div className="grid h-full grid-cols-[10rem_minmax(0,1fr)_16.5rem] grid-rows-1 border-t xl:grid-cols-[12rem_minmax(0,1fr)_18rem]">
      <SlideList slides={state.deck.slides} activeId={slide.id} theme={theme} dispatch={dispatch} />
      <div className="flex flex-col">
        <Toolbar
          canUndo={state.past.length > 0}
          canRedo={state.future.length > 0}
          hasSelection={state.selection.length > 0}
          hasRoom={hasRoom}
          snap={snap}
          onSnap={setSnap}
          onAdd={onAdd}
          dispatch={dispatch}
        />
        <DesignCanvas
          ref={canvas}
          slide={slide}
          theme={theme}
          selection={state.selection}
          snap={snap}
          editing={editing}
          dispatch={dispatch}
          onEditText={typeText}
          onEndEdit={endTyping}
          onKeyDown={onCanvasKey}
        />
      </div>
      <Inspector state={state} dispatch={dispatch} qrRef={qrField} />
    </div>
  )
}
