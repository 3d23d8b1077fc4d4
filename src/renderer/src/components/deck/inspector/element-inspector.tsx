/*
 * Renders the property controls of one design element: fields chosen by its kind, then the box and
 * opacity that the kinds share. No state is kept here, as a control shows a value of the element
 * and reports a patch, which ElementInspector dispatches as an updateElement action with the
 * element's id. Controls that report in a run, while typing or sliding, pass a key with the patch,
 * so that the run can join one undo step. Single choices, such as a shape or a clock format, pass
 * none.
 */
import { type ChangeEvent, type Ref, useCallback } from 'react'
import type { DesignElement, DesignElementKind, DesignElementOf } from '#core/decks/design.ts'
import { DECK_LIMITS } from '#core/limits.ts'
import { useT } from '../../../i18n.tsx'
import { Button, ChoiceField, Field, FieldGroup, Input, RangeField, Textarea } from '../../../ui/index.ts'
import { MediaPicker } from '../../media/media-picker.tsx'
import { DESIGN_COLORS } from '../defaults.ts'
import { type Dispatch, type ElementPatch, fieldKey } from '../editor-action.ts'
import { DESIGN_ELEMENT_LABEL } from '../labels.ts'
import { ColorField, fillEditing, FitField, NumberField, PercentField, type Report } from './fields.tsx'
import { TextStyleFields } from './text-style-fields.tsx'

interface FieldsProps<Kind extends DesignElementKind = DesignElementKind> {
  element: DesignElementOf<Kind>
  onChange: Report<ElementPatch>
  /** The content field of a QR code, which has the focus once the code is added. */
  qrRef: Ref<HTMLInputElement>
}

/**
 * The words and the style travel in separate patches. Typing reports the whole text under the key
 * 'text' at each change, while TextStyleFields gets the same onChange and reports a whole style.
 */
function TextFields({ element, onChange }: FieldsProps<'text'>) {
  const t = useT()
  return (
    <>
      <Field label={t('deckEditor.text')}>
        <Textarea
          rows={4}
          value={element.text}
          maxLength={DECK_LIMITS.text}
          placeholder={t('deckEditor.textPlaceholder')}
          onChange={(event) => onChange({ text: event.target.value }, 'text')}
        />
      </Field>
      <TextStyleFields style={element.style} boxed onChange={onChange} />
    </>
  )
}

function ImageFields({ element, onChange }: FieldsProps<'image'>) {
  const t = useT()
  // The crop is named with undefined on purpose, and after the spread, so that no patch can bring
  // one along. Leaving the key out would say nothing about the crop. A new picture or fit and the
  // loss of the crop share one patch, so they are one change and not two.
  const uncropped = (patch: ElementPatch = {}) => onChange({ ...patch, crop: undefined })
  return (
    <>
      <Field label={t('deckEditor.image')}>
        <MediaPicker kind="image" hash={element.hash} onPicked={(hash) => uncropped({ hash })} />
      </Field>
      {/* A click on the chosen option is reported too, and must not cost the crop. */}
      <FitField value={element.fit} onChange={(fit) => fit !== element.fit && uncropped({ fit })} />
      {element.crop && (
        <Button variant="outline" size="sm" className="self-start" onClick={() => uncropped()}>
          {t('deckEditor.resetCrop')}
        </Button>
      )}
    </>
  )
}

function ShapeFields({ element, onChange }: FieldsProps<'shape'>) {
  const t = useT()
  // A missing radius counts as 0, and the slider reports 0 as undefined, so square corners have
  // one stored form. The stroke follows the same rule: a width of 0 takes the whole stroke away.
  const { shape, radius = 0, stroke } = element
  // Colour and opacity are two controls over one string. With '#2f66ff80' as the fill, choosing
  // '#a1b2c3' reports '#a1b2c380', and an opacity of 100% then reports '#a1b2c3' without alpha
  // digits.
  const fill = fillEditing(element.fill, (next, key) => onChange({ fill: next }, key))
  // The width slider needs a colour even when there is no stroke yet, and then starts with white.
  // Because width 0 removes the stroke together with its colour, a red stroke taken to 0 and up
  // again comes back white.
  const color = stroke?.color ?? DESIGN_COLORS.white
  return (
    <>
      <ChoiceField
        label={t('deckEditor.shapeKind')}
        value={shape}
        options={[
          { value: 'rect', icon: 'square', label: t('deckEditor.rect') },
          { value: 'ellipse', icon: 'circle', label: t('deckEditor.ellipse') },
        ]}
        onChange={(next) => onChange({ shape: next })}
      />
      <ColorField label={t('deckEditor.fill')} {...fill.color} />
      <PercentField label={t('deckEditor.fillOpacity')} {...fill.opacity} />
      {shape === 'rect' && (
        <RangeField
          label={t('deckEditor.radius')}
          value={radius}
          range={[0, 540, 2]}
          shown={String(radius)}
          onChange={(next) => onChange({ radius: next || undefined }, 'radius')}
        />
      )}
      <RangeField
        label={t('deckEditor.strokeWidth')}
        value={stroke?.width ?? 0}
        range={[0, 60, 1]}
        shown={String(stroke?.width ?? 0)}
        onChange={(width) => onChange({ stroke: width ? { color, width } : undefined }, 'strokeWidth')}
      />
      {stroke && (
        <ColorField
          label={t('deckEditor.strokeColor')}
          value={color}
          onChange={(next) => onChange({ stroke: { ...stroke, color: next } }, 'strokeColor')}
        />
      )}
    </>
  )
}

function QrFields({ element, onChange, qrRef }: FieldsProps<'qr'>) {
  const t = useT()
  // Only the test is trimmed; the reported value keeps its spaces. A blank entry is not reported,
  // so element.value stays as it was. The selection waits for a microtask because the old text has
  // to be back in the input first: after 'give' is deleted it stands there selected, and the next
  // key replaces it.
  function edit({ target }: ChangeEvent<HTMLInputElement>) {
    if (target.value.trim()) onChange({ value: target.value }, 'qr')
    // Saving would drop a code without content. The old one comes back after this event, to be typed over.
    else queueMicrotask(() => target.select())
  }
  return (
    <>
      <Field label={t('deckEditor.qrValue')} hint={t('deckEditor.qrHint')}>
        <Input
          ref={qrRef}
          inputSize="sm"
          value={element.value}
          maxLength={DECK_LIMITS.qr}
          spellCheck={false}
          onChange={edit}
        />
      </Field>
      <ColorField
        label={t('deckEditor.qrForeground')}
        value={element.fg}
        onChange={(fg) => onChange({ fg }, 'fg')}
      />
      <ColorField
        label={t('deckEditor.qrBackground')}
        value={element.bg}
        onChange={(bg) => onChange({ bg }, 'bg')}
      />
    </>
  )
}

/**
 * The labels are sample times and need no translation. `as const` keeps the values as literal
 * types, so that the chosen one fits the element's format without a cast.
 */
const CLOCK_FORMATS = [
  { value: 'HH:mm', label: '12:34' },
  { value: 'HH:mm:ss', label: '12:34:56' },
] as const

/**
 * A clock has no words to edit, and `boxed={false}` leaves out the box fill, padding and shrink
 * controls.
 */
function ClockFields({ element, onChange }: FieldsProps<'clock'>) {
  const t = useT()
  return (
    <>
      <ChoiceField
        label={t('deckEditor.clockFormat')}
        value={element.format}
        options={CLOCK_FORMATS}
        onChange={(format) => onChange({ format })}
      />
      <TextStyleFields style={element.style} boxed={false} onChange={onChange} />
    </>
  )
}

/**
 * The switch on `kind` narrows the element to the type that each component expects, which is why
 * it is taken apart from the other props. There is no default, so a new kind needs its own case.
 * All the components are handed qrRef, but only QrFields reads it.
 */
function KindFields({ element, ...props }: FieldsProps) {
  switch (element.kind) {
    case 'text':
      return <TextFields element={element} {...props} />
    case 'image':
      return <ImageFields element={element} {...props} />
    case 'shape':
      return <ShapeFields element={element} {...props} />
    case 'qr':
      return <QrFields element={element} {...props} />
    case 'clock':
      return <ClockFields element={element} {...props} />
  }
}

/**
 * The limits that NumberField clamps to: a position may be negative, a size is never below 16. A
 * height typed as 5000 is reported as 2160. The sides without a label show their own letter in
 * upper case, X and Y.
 */
const BOX_FIELDS = [
  { side: 'x', min: -1912, max: 1912 },
  { side: 'y', min: -1072, max: 1072 },
  { side: 'w', min: 16, max: 3840, label: 'deckEditor.width' },
  { side: 'h', min: 16, max: 2160, label: 'deckEditor.height' },
] as const

interface ElementInspectorProps {
  element: DesignElement
  dispatch: Dispatch
  qrRef: Ref<HTMLInputElement>
}

export function ElementInspector({ element, dispatch, qrRef }: ElementInspectorProps) {
  const t = useT()
  const { id, box, opacity = 1 } = element
  // The callback keeps its identity while the id and dispatch stay the same. The memoised
  // TextStyleFields depends on that: a new function at every render would render it again at every
  // move of a drag.
  const onChange = useCallback<Report<ElementPatch>>(
    (patch, key) => dispatch({ type: 'updateElement', id, patch, key: fieldKey(id, key) }),
    [id, dispatch],
  )
  // A box field reports the whole box with one side replaced, under a key for that side such as
  // 'box-w', so a width and a height typed after it do not share a key. Full opacity is reported
  // as undefined, which reads as 1 again above; the slider ends at 5%.
  return (
    <>
      <FieldGroup title={t(DESIGN_ELEMENT_LABEL[element.kind])}>
        <KindFields element={element} onChange={onChange} qrRef={qrRef} />
      </FieldGroup>
      <FieldGroup title={t('deckEditor.layout')}>
        <div className="grid grid-cols-2 gap-2">
          {BOX_FIELDS.map(({ side, ...field }) => (
            <NumberField
              key={side}
              {...field}
              label={'label' in field ? t(field.label) : side.toUpperCase()}
              value={box[side]}
              onChange={(value) => onChange({ box: { ...box, [side]: value } }, `box-${side}`)}
            />
          ))}
        </div>
        <PercentField
          label={t('deckEditor.opacity')}
          value={opacity}
          least={5}
          onChange={(next) => onChange({ opacity: next < 1 ? next : undefined }, 'opacity')}
        />
      </FieldGroup>
    </>
  )
}
