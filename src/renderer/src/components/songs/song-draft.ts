import { SLIDE_NOTES_MAX } from '#core/limits.ts'
import { compact, nonBlankText } from '#core/parse.ts'
import { type Slide, splitLongSlides } from '#core/slide.ts'
import type { Song } from '#core/songs/song.ts'
import type { Translator } from '#i18n/index.ts'
import { newItemId } from '../../utils/ids.ts'

/** What the editor changes; the library's song stays as it is until Save. */
export interface SongDraft {
  title: string
  artist: string
  copyright: string
  ccliNumber: string
  chordPro: string
  /** Never empty. */
  slides: Slide[]
}

export const verseLabel = (t: Translator, n: number): string => t('song.verse', { n })

export const labelSuggestions = (t: Translator): string[] => [
  ...[1, 2, 3].map((n) => verseLabel(t, n)),
  ...(['chorus', 'bridge', 'preChorus', 'intro', 'outro'] as const).map((name) => t(`song.${name}`)),
]

/** Under the first suggested label that is still free. */
export function newSlide(t: Translator, slides: readonly Slide[]): Slide {
  const free = labelSuggestions(t).find((label) => slides.every((slide) => slide.label !== label))
  return { id: newItemId(), label: free ?? verseLabel(t, slides.length + 1), lines: [] }
}

export function draftOf(t: Translator, song: Partial<Song> = {}): SongDraft {
  const { title = '', artist = '', copyright = '', ccliNumber = '', chordPro = '', slides = [] } = song
  return {
    title,
    artist,
    copyright,
    ccliNumber,
    chordPro,
    slides: slides.length > 0 ? slides : [newSlide(t, [])],
  }
}

const cleanNotes = (slide: Slide): Slide =>
  compact({ ...slide, notes: nonBlankText(slide.notes, SLIDE_NOTES_MAX) })

/** A blank field is there without a value: that clears it in the library, which keeps a field that is left out. */
export function savedFields({ title, artist, copyright, ccliNumber, chordPro, slides }: SongDraft) {
  return {
    title: title.trim(),
    artist: artist.trim() || undefined,
    copyright: copyright.trim() || undefined,
    ccliNumber: ccliNumber.trim() || undefined,
    chordPro: chordPro.trim() ? chordPro : undefined,
    slides: splitLongSlides(slides, newItemId).map(cleanNotes),
  }
}
