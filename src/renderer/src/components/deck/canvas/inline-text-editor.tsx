import { type KeyboardEvent, useEffectEvent, useLayoutEffect, useRef } from 'react'
import type { DesignElementOf } from '#core/decks/design.ts'
import { DECK_LIMITS } from '#core/limits.ts'
import type { StageGeometry } from '#render/geometry.ts'
import { designRunStyle, designText } from '#render/layout/design.ts'
import { FILL, NO_INHERITANCE } from '#render/views/styles.ts'
import { FittedColumn, paragraph, textBoxStyle } from '#render/views/text-view.tsx'
import { useT } from '../../../i18n.tsx'

interface InlineTextEditorProps {
  element: DesignElementOf<'text'>
  geometry: StageGeometry
  selectAll: boolean
  onChange: (text: string) => void
  /** The edit is over. */
  onBlur: () => void
  /** Escape: the canvas is to have the keyboard again. */
  onExit: () => void
}

/** A text area over an unseen copy of the projected text, which gives it its scale and its place. */
export function InlineTextEditor({
  element,
  geometry,
  selectAll,
  onChange,
  onBlur,
  onExit,
}: InlineTextEditorProps) {
  const t = useT()
  const { scale, offsetX, offsetY } = geometry
  const { box, style } = element
  const text = designText(element)
  const area = useRef<HTMLTextAreaElement>(null)

  const open = useEffectEvent(() => {
    const { length } = element.text
    area.current?.focus({ preventScroll: true })
    area.current?.setSelectionRange(selectAll ? 0 : length, length)
  })
  useLayoutEffect(() => open(), [])

  function onKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Escape' || event.shiftKey || event.nativeEvent.isComposing) return
    event.preventDefault()
    onExit()
  }

  return (
    <div
      role="presentation"
      data-inline-text={element.id}
      onMouseDown={(event) => event.target !== area.current && event.preventDefault()}
      // The fit clips a text that is too long for its box, which would hide what is being typed.
      className="overflow-visible!"
      style={{
        ...NO_INHERITANCE,
        ...textBoxStyle(text),
        left: offsetX + box.x * scale,
        top: offsetY + box.y * scale,
        transform: `scale(${scale})`,
        transformOrigin: '0 0',
        outline: `${2 / (scale || 1)}px solid var(--color-brand-1)`,
        pointerEvents: 'auto',
        cursor: 'text',
      }}
    >
      <FittedColumn el={text} style={{ position: 'relative', visibility: 'hidden' }}>
        <textarea
          ref={area}
          value={element.text}
          maxLength={DECK_LIMITS.text}
          aria-label={t('deckEditor.text')}
          placeholder={t('deckEditor.textPlaceholder')}
          spellCheck={false}
          onChange={(event) => onChange(event.target.value)}
          onKeyDown={onKeyDown}
          // A look into another window, to copy a text, does not end the edit.
          onBlur={(event) => document.activeElement !== event.target && onBlur()}
          style={{
            ...FILL,
            ...paragraph(designRunStyle(style)),
            visibility: 'visible',
            userSelect: 'text',
            textAlign: style.align,
            caretColor: style.color,
            padding: 0,
            border: 0,
            outline: 0,
            background: 'none',
            resize: 'none',
            // Never scrolls, shows shadows and tall letters whole, and adds nothing to what the fit measures.
            overflow: 'clip',
            overflowClipMargin: `${style.fontSize}px`,
            contain: 'layout',
          }}
        />
      </FittedColumn>
    </div>
  )
}
