import { type Ref, useCallback } from 'react'
import { useT } from '../../../i18n.tsx'
import type { Dispatch } from '../editor-action.ts'
import { activeSlide, selectedElements, type Snapshot } from '../editor-state.ts'
import { ElementInspector } from './element-inspector.tsx'
import { SlideInspector } from './slide-inspector.tsx'

interface InspectorProps {
  state: Snapshot
  dispatch: Dispatch
  qrRef: Ref<HTMLInputElement>
}

/** The properties of the one selected element, or else of the slide. Half-typed entries end with their subject. */
export function Inspector({ state, dispatch, qrRef }: InspectorProps) {
  const t = useT()
  const slide = activeSlide(state)
  const { 0: element, length: count } = selectedElements(state)
  // A picked file can arrive after another slide was chosen. It belongs to the one it was picked for.
  const edit = useCallback<Dispatch>(
    (action) => {
      dispatch({ type: 'selectSlide', id: slide.id })
      dispatch(action)
    },
    [dispatch, slide.id],
  )
  return (
    <aside
      aria-label={t('deckEditor.properties')}
      className="flex min-h-0 scroll-py-3 flex-col gap-6 overflow-y-auto border-l p-3"
    >
      {count > 1 ? (
        <p className="text-ink-3">{t('deckEditor.multiSelected', { count })}</p>
      ) : element ? (
        <ElementInspector key={element.id} element={element} dispatch={edit} qrRef={qrRef} />
      ) : (
        <SlideInspector key={slide.id} slide={slide} dispatch={edit} />
      )}
    </aside>
  )
}
