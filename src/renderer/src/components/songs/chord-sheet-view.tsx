/*
 * Edits the chord sheet of a song draft and can fill a blank one from the lyrics of the slides.
 * The text lives with the parent: typing and the copy button both report it through `onChange`,
 * and it comes back in `draft`.
 */
import { useRef } from 'react'
import { CHORD_SHEET_MAX } from '#core/songs/chord-sheet.ts'
import { slidesToText } from '#core/songs/text.ts'
import { useT } from '../../i18n.tsx'
import { Button, Icon } from '../../ui/index.ts'
import { LyricsField } from './lyrics-field.tsx'
import type { SongDraft } from './song-draft.ts'

interface ChordSheetViewProps {
  draft: SongDraft
  onChange: (chordPro: string) => void
}

export function ChordSheetView({ draft: { slides, chordPro }, onChange }: ChordSheetViewProps) {
  const t = useT()
  const sheetRef = useRef<HTMLTextAreaElement>(null)
  // Stays empty once the sheet has text, which disables the button and keeps it from overwriting
  // that text. A sheet of spaces alone counts as blank.
  const lyrics = chordPro.trim() ? '' : slidesToText(slides.map(({ lines }) => ({ label: '', lines })))

  function startFromLyrics() {
    // The field's `maxLength` limits typing but not a value set by code, so the text is cut here.
    onChange(lyrics.slice(0, CHORD_SHEET_MAX))
    sheetRef.current?.focus()
  }

  return (
    <div className="relative flex min-w-0 flex-1">
      <LyricsField
        ref={sheetRef}
        label={t('songEditor.chordsLabel')}
        hint={t('songEditor.chordsHint')}
        placeholder={t('songEditor.chordsPlaceholder')}
        maxLength={CHORD_SHEET_MAX}
        value={chordPro}
        onChange={({ target }) => onChange(target.value)}
      />
      <Button
        variant="outline"
        size="sm"
        className="absolute -top-3.5 right-0"
        disabled={!lyrics}
        onClick={startFromLyrics}
      >
        <Icon name="copy" size={14} />
        {t('songEditor.chordsFromText')}
      </Button>
    </div>
  )
}
