/*
 * Edits a song one slide at a time, with a list of the slides, the fields of the active one and a
 * preview of it. The component stores neither the slides nor the active index: edits build a new
 * array for `onChange`, and changes to the list go through `rearrange`, which reports the array
 * and the new index together. The order buttons and the keys of `SlideRows` share `move`, so both
 * obey the same limits.
 */
import { useId } from 'react'
import { SLIDE_NOTES_MAX } from '#core/limits.ts'
import { compact } from '#core/parse.ts'
import type { Slide } from '#core/slide.ts'
import { isSung } from '#core/songs/text.ts'
import { SlideStage } from '#render/slide-stage/slide-stage.tsx'
import { useT } from '../../i18n.tsx'
import { Field, IconButton, Input, OrderButtons, Textarea } from '../../ui/index.ts'
import { swapped } from '../../utils/data/swapped.ts'
import { LyricsField } from './lyrics-field.tsx'
import { SlideRows } from './slide-rows.tsx'
import { labelSuggestions, newSlide } from './song-draft.ts'
import { usePreviewLook } from './use-preview-look.ts'

interface SlideBySlideViewProps {
  slides: Slide[]
  /**
   * An index into `slides`, not an id, so it must be set anew whenever slides are added, moved or
   * removed.
   */
  active: number
  onChange: (slides: Slide[]) => void
  onActivate: (index: number) => void
}

export function SlideBySlideView({ slides, active, onChange, onActivate }: SlideBySlideViewProps) {
  const t = useT()
  const look = usePreviewLook()
  const suggestionsId = useId()
  const slide = slides[active]
  // Nothing is drawn when the index has no slide, as with an empty list. The return has to stay
  // below the hooks, since React needs the same hooks in each render.
  if (!slide) return null

  // `with` copies the array and replaces one entry. The other slides keep their identity, so their
  // memoised rows need not render again.
  const edit = (edited: Slide) => onChange(slides.with(active, edited))
  // The list goes out before the index, because the index may exist only in the new list: adding
  // to 3 slides activates index 3.
  function rearrange(list: Slide[], nextActive: number) {
    onChange(list)
    onActivate(nextActive)
  }
  function move(step: 1 | -1) {
    // Past either end the lookup gives undefined and nothing happens, as for index 0 with step -1.
    // Otherwise the moved slide stays active: moving slide 1 down swaps it with slide 2 and
    // activates index 2.
    if (slides[active + step]) rearrange(swapped(slides, active, active + step), active + step)
  }

  // Removing a slide activates the one before it: index 2 gives 1. For index 0 the result is held
  // at 0, where the next slide has moved up. Lyrics are split at line breaks, so a cleared field
  // leaves one empty line rather than no lines. Cleared notes become undefined instead of an empty
  // string before they go through `compact`.
  return (
    <>
      <section className="flex w-52 flex-col gap-1.5">
        <div className="-my-1.25 flex items-center justify-between">
          <h3 className="font-semibold text-ink-2">{t('songEditor.slides')}</h3>
          <IconButton
            icon="plus"
            size="iconSm"
            label={t('songEditor.addSlide')}
            onClick={() => rearrange([...slides, newSlide(t, slides)], slides.length)}
          />
        </div>
        <SlideRows slides={slides} active={active} onActivate={onActivate} onMove={move} />
        <p className="text-2xs text-ink-3">{t('songEditor.slidesHint')}</p>
      </section>

      <div className="-m-1 flex min-w-0 flex-1 scroll-py-8 flex-col gap-3 overflow-y-auto p-1">
        <div className="flex items-end gap-1">
          <Field label={t('songEditor.labelLabel')} className="mr-1 flex-1">
            <Input
              list={suggestionsId}
              autoComplete="off"
              placeholder={t('songEditor.labelPlaceholder')}
              value={slide.label}
              onChange={({ target }) => edit({ ...slide, label: target.value })}
            />
          </Field>
          <datalist id={suggestionsId}>
            {labelSuggestions(t).map((label) => (
              <option key={label}>{label}</option>
            ))}
          </datalist>
          <OrderButtons
            size="icon"
            withShortcuts
            index={active}
            count={slides.length}
            minCount={1}
            removeLabel={t('songEditor.removeSlide')}
            onMove={move}
            onRemove={() => rearrange(slides.toSpliced(active, 1), Math.max(0, active - 1))}
          />
        </div>
        <LyricsField
          label={t('songEditor.lyricsLabel')}
          hint={t('songEditor.lyricsHint')}
          placeholder={t('songEditor.lyricsPlaceholder')}
          value={slide.lines.join('\n')}
          onChange={({ target }) => edit({ ...slide, lines: target.value.split('\n') })}
        />
        <Field
          label={t('songEditor.notesLabel')}
          hint={t('songEditor.notesHint', { count: slide.notes?.length ?? 0, max: SLIDE_NOTES_MAX })}
        >
          <Textarea
            rows={3}
            maxLength={SLIDE_NOTES_MAX}
            className="resize-none"
            placeholder={t('songEditor.notesPlaceholder')}
            value={slide.notes ?? ''}
            onChange={({ target }) => edit(compact({ ...slide, notes: target.value || undefined }))}
          />
        </Field>
      </div>

      <section className="flex w-[32%] flex-col gap-1.5">
        <h3 className="font-semibold text-ink-2">{t('songEditor.preview')}</h3>
        <SlideStage mode="preview" slide={slide} label={slide.label} className="rounded-field" {...look} />
        <p className="text-2xs text-ink-3">
          {slide.lines.some(isSung)
            ? t('songEditor.previewTheme', { name: look.theme.name })
            : t('songEditor.previewEmpty')}
        </p>
      </section>
    </>
  )
}
