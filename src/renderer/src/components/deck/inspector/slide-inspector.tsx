/*
 * Renders the properties of a slide: its label, background, advance time and notes. The fields
 * report to SlideInspector, which dispatches setBackground for the background and updateSlide for
 * the rest. Neither action names a slide, so the dispatch passed in has to select this one first,
 * as the one from Inspector does.
 */
import type { DeckSlide } from '#core/decks/deck.ts'
import type { DesignBackground } from '#core/decks/design.ts'
import { DECK_LIMITS } from '#core/limits.ts'
import { MAX_DURATION_SECONDS } from '#core/slide.ts'
import { useT } from '../../../i18n.tsx'
import { ChoiceField, Field, FieldGroup, Input, Textarea } from '../../../ui/index.ts'
import { useTypedText } from '../../../utils/hooks/use-typed-text.ts'
import { MediaPicker } from '../../media/media-picker.tsx'
import { DESIGN_COLORS } from '../defaults.ts'
import { type Dispatch, fieldKey, type SlidePatch } from '../editor-action.ts'
import { FitField, HexColor, type Report } from './fields.tsx'

function BackgroundFields({
  background,
  onChange,
}: {
  background: DesignBackground
  /**
   * Takes a whole background, not a patch, so a control has to repeat what it wants to keep.
   * Removing the picture reports the colour alone, and the fit goes with the picture.
   */
  onChange: Report<DesignBackground>
}) {
  const t = useT()
  const { color, hash, fit = 'contain' } = background
  // The choice is not stored but read from the colour: 'transparent' means the theme, anything
  // else is a colour of the slide's own.
  const ground = color === 'transparent' ? 'theme' : 'color'
  return (
    <FieldGroup title={t('deckEditor.background')}>
      <ChoiceField
        label={t('deckEditor.backgroundColor')}
        hint={ground === 'theme' ? t('deckEditor.transparentHint') : undefined}
        value={ground}
        options={[
          { value: 'color', label: t('deckEditor.bgColor') },
          { value: 'theme', label: t('deckEditor.bgTransparent') },
        ]}
        // A click on the chosen option is reported too, and must not turn the slide's colour black.
        onChange={(next) =>
          next !== ground &&
          onChange({ ...background, color: next === 'theme' ? 'transparent' : DESIGN_COLORS.black })
        }
      />
      {ground === 'color' && (
        <HexColor
          label={t('deckEditor.backgroundColor')}
          value={color}
          onChange={(next) => onChange({ ...background, color: next }, 'bg-color')}
        />
      )}
      <Field label={t('deckEditor.backgroundImage')}>
        <MediaPicker
          kind="image"
          hash={hash}
          onPicked={(next) => onChange({ color, hash: next, fit })}
          onRemove={() => onChange({ color })}
        />
      </Field>
      {hash && <FitField value={fit} onChange={(next) => onChange({ ...background, fit: next })} />}
    </FieldGroup>
  )
}

function AdvanceField({
  seconds,
  onChange,
}: {
  seconds: number | undefined
  onChange: (seconds?: number) => void
}) {
  const t = useT()
  const { text, type, drop } = useTypedText(String(seconds ?? ''))

  // Sorts an entry into four cases: blank clears the time, an unusable one only stays in the
  // field, one above the maximum is capped, and any other is stored as typed.
  function edit(entry: string) {
    // Blank has to be caught first. Number('') is 0, which the check for less than 1 would refuse,
    // and the time could never be cleared.
    if (!entry.trim()) {
      type(entry, '')
      return onChange(undefined)
    }
    // Accepts a decimal comma: '2,5' gives 2.5. Only the first comma is replaced, so an entry with
    // two is not a number and is refused.
    const number = Number(entry.replace(',', '.'))
    if (!Number.isFinite(number) || number < 1) return type(entry)
    // Above the maximum the typed text gives way to the stored value at once, so 50000 ends as
    // 3600. Otherwise the typed form stays, such as '12.0' for 12.
    if (number > MAX_DURATION_SECONDS) drop()
    else type(entry, String(number))
    onChange(Math.min(number, MAX_DURATION_SECONDS))
  }

  return (
    <Field label={t('deckEditor.duration')} hint={t('deckEditor.durationHint')}>
      <Input
        inputSize="sm"
        inputMode="decimal"
        value={text}
        placeholder={t('deckEditor.durationManual')}
        onChange={(event) => edit(event.target.value)}
      />
    </Field>
  )
}

export function SlideInspector({ slide, dispatch }: { slide: DeckSlide; dispatch: Dispatch }) {
  const t = useT()
  // The key is built from the slide's id and the field's name, so typing in one field can merge
  // into one undo step without joining an entry made on another slide.
  const update: Report<SlidePatch> = (patch, key) =>
    dispatch({ type: 'updateSlide', patch, key: fieldKey(slide.id, key) })
  return (
    <>
      <FieldGroup title={t('deckEditor.slide')}>
        <Field label={t('deckEditor.slideLabel')} hint={t('deckEditor.slideLabelHint')}>
          <Input
            inputSize="sm"
            value={slide.label}
            maxLength={DECK_LIMITS.label}
            onChange={(event) => update({ label: event.target.value }, 'label')}
          />
        </Field>
      </FieldGroup>
      <BackgroundFields
        background={slide.design.background}
        onChange={(background, key) =>
          dispatch({ type: 'setBackground', background, key: fieldKey(slide.id, key) })
        }
      />
      <FieldGroup title={t('deckEditor.playback')}>
        <AdvanceField seconds={slide.duration} onChange={(duration) => update({ duration }, 'duration')} />
        <Field label={t('deckEditor.notes')} hint={t('deckEditor.notesHint')}>
          <Textarea
            rows={3}
            value={slide.notes ?? ''}
            maxLength={DECK_LIMITS.notes}
            onChange={(event) => update({ notes: event.target.value }, 'notes')}
          />
        </Field>
      </FieldGroup>
    </>
  )
}
