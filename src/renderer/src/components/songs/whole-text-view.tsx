/*
 * Shows a song's lyrics as one text field beside a column of slide previews. What is typed goes up
 * through `onType`, and the slides return as props that redraw the previews but not the text in
 * the field. The caret goes up as a slide index through `onActivate` and returns as `active`,
 * which marks one preview and scrolls it into view.
 */
import { memo, useEffect, useRef, useState } from 'react'
import type { Slide } from '#core/slide.ts'
import { editableText, slideAtCaret } from '#core/songs/text.ts'
import { useT } from '../../i18n.tsx'
import { cn, LazyPane, useNearView } from '../../ui/index.ts'
import { Thumbnail } from '../slides/thumbnail.tsx'
import { LyricsField } from './lyrics-field.tsx'
import { type PreviewLook, usePreviewLook } from './use-preview-look.ts'

interface WholeTextViewProps {
  slides: readonly Slide[]
  active: number
  takesFocus: boolean
  onType: (text: string) => void
  onActivate: (index: number) => void
}

/** Keeps the text exactly as it is typed; only the slides are derived from it. */
export function WholeTextView({ slides, active, takesFocus, onType, onActivate }: WholeTextViewProps) {
  const t = useT()
  const look = usePreviewLook()
  // Computed on the first render and then kept, because the field is uncontrolled and takes it as
  // `defaultValue`. Later `slides` do not reach the field, so showing another song needs a
  // remount, for example by a new `key`.
  const [firstText] = useState(() => editableText(slides))
  const followCaret = ({ value, selectionStart }: HTMLTextAreaElement) =>
    onActivate(slideAtCaret(value, selectionStart))

  return (
    <>
      <LyricsField
        label={t('songEditor.lyricsLabel')}
        hint={t('songEditor.textHint')}
        placeholder={t('songEditor.textPlaceholder')}
        data-autofocus={takesFocus || undefined}
        defaultValue={firstText}
        onChange={({ target }) => {
          // The caret's slide is worked out from the field's own value, since `slides` still holds
          // the result of the previous render here.
          onType(target.value)
          followCaret(target)
        }}
        onSelect={({ currentTarget }) => followCaret(currentTarget)}
      />
      <section className="flex w-64 flex-col gap-1.5">
        <h3 className="font-semibold text-ink-2">{t('songEditor.preview')}</h3>
        <LazyPane className="scroll-py-3 rounded-field bg-well p-3">
          <ol aria-label={t('songEditor.preview')} className="flex flex-col gap-3">
            {slides.map((slide, index) => (
              <PreviewSlide
                key={slide.id}
                slide={slide}
                number={index + 1}
                current={index === active}
                {...look}
              />
            ))}
          </ol>
        </LazyPane>
      </section>
    </>
  )
}

interface PreviewSlideProps extends PreviewLook {
  slide: Slide
  number: number
  current: boolean
}

/**
 * Each keystroke can render the parent again; `memo` skips the slides whose props are unchanged.
 * `look` arrives spread, so its values are compared one by one.
 */
const PreviewSlide = memo(function PreviewSlide({ slide, number, current, ...look }: PreviewSlideProps) {
  const ref = useRef<HTMLLIElement>(null)
  const near = useNearView(ref)
  useEffect(() => {
    // `nearest` scrolls no further than needed, and not at all for a slide already in full view.
    if (current) ref.current?.scrollIntoView({ block: 'nearest' })
  }, [current])

  return (
    <li ref={ref} aria-current={current || undefined} className="flex flex-col gap-1">
      <div
        style={{ aspectRatio: look.aspectRatio }}
        className={cn('overflow-hidden rounded-inner bg-projector-black', current && 'ring-2 ring-focus')}
      >
        {near && <Thumbnail slide={slide} {...look} />}
      </div>
      <span
        className={cn('truncate text-2xs tabular-nums', current ? 'font-semibold text-ink' : 'text-ink-2')}
      >
        {slide.label ? `${number} · ${slide.label}` : number}
      </span>
    </li>
  )
})
