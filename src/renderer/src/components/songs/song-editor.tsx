/*
 * Edits one song, or a new one, in a modal, on a local draft that reaches the library only on
 * save. The details fields and the whole-text, slide and chord views all feed `change`, so they
 * share one draft across a switch of view. `useDraftSave` gives back the saved state, and
 * comparing the draft with it tells whether there is anything to write. Save comes from the form's
 * submit or the modal's `onSave`, checks the title first, and then writes or just closes.
 */
import { useId, useRef, useState } from 'react'
import { oneOf } from '#core/parse.ts'
import { sameValue } from '#core/same-value.ts'
import type { Slide } from '#core/slide.ts'
import { shareSecondLanguage } from '#core/songs/second-language.ts'
import { droppedSlides, textToSlides } from '#core/songs/text.ts'
import { useT } from '../../i18n.tsx'
import { addSong, updateSong } from '../../store/songs.ts'
import { Form, Modal, ModalCloseButton, SaveButton, Segmented } from '../../ui/index.ts'
import { useDraftSave } from '../../utils/hooks/use-draft-save.ts'
import { newItemId } from '../../utils/ids.ts'
import { preventImplicitSubmit } from '../../utils/input/keyboard.ts'
import { recall, remember } from '../../utils/remembered.ts'
import { ChordSheetView } from './chord-sheet-view.tsx'
import { SlideBySlideView } from './slide-by-slide-view.tsx'
import { SongDetails } from './song-details.tsx'
import { draftOf, savedFields, type SongDraft, verseLabel } from './song-draft.ts'
import { useSong } from './use-song.ts'
import { WholeTextView } from './whole-text-view.tsx'

const MODES = [
  { value: 'text', label: 'songEditor.modeText', icon: 'type' },
  { value: 'slides', label: 'songEditor.modeSlides', icon: 'slides' },
  { value: 'chords', label: 'songEditor.modeChords', icon: 'music' },
] as const
type EditorMode = (typeof MODES)[number]['value']

const MODE_KEY = 'orvanta.songEditorMode'

/** The editor opens on the lyrics, never on the chord sheet. */
const initialMode = (): EditorMode => oneOf(['text', 'slides'], recall(MODE_KEY), 'text')

interface SongEditorProps {
  /** Null for a new song. */
  songId: string | null
  onClose: () => void
}

/** Mount it for each opening: the draft is taken once. */
export function SongEditor({ songId, onClose }: SongEditorProps) {
  const t = useT()
  const formId = useId()
  const song = useSong(songId)
  const [draft, setDraft] = useState(() => draftOf(t, song))
  const [mode, setMode] = useState(initialMode)
  const [active, setActive] = useState(0)
  const [titleMissing, setTitleMissing] = useState(false)
  // Fixed for the life of the editor, so that a second try after a failed write adds the song
  // under the same id.
  const [newSongId] = useState(newItemId)
  const titleRef = useRef<HTMLInputElement>(null)
  // Slides that edits of the text have dropped, kept for the next `textToSlides`. A ref will do,
  // since no render depends on them.
  const dropped = useRef<Slide[]>([])
  // An edit can leave `active` past the end, so it is clamped: 4 with three slides left becomes 2.
  // This relies on the draft holding at least one slide, as none would give -1.
  const lyrics = {
    slides: draft.slides,
    active: Math.min(active, draft.slides.length - 1),
    onActivate: setActive,
  }

  function change(fields: Partial<SongDraft>) {
    // Merges into this render's draft, so fields that change together must go in one call: of two
    // calls in one event, the second would overwrite the first.
    setDraft({ ...draft, ...fields })
    if (fields.title?.trim()) setTitleMissing(false)
  }

  // Runs on typing, when the render is over, so it can read `saved`, which is declared further
  // down.
  function readText(text: string) {
    const options = {
      defaultLabel: (n: number) => verseLabel(t, n),
      newId: newItemId,
      dropped: dropped.current,
      opened: saved.slides,
    }
    const slides = shareSecondLanguage(textToSlides(text, draft.slides, options), saved.slides)
    // The slides from before this edit go in front of those dropped earlier, and the new slides
    // decide which of them are still gone.
    dropped.current = droppedSlides([...draft.slides, ...dropped.current], slides)
    change({ slides })
  }

  function changeMode(next: EditorMode) {
    setMode(next)
    // Closing from the chord sheet thus leaves the last lyrics view as the one for the next
    // opening.
    if (next !== 'chords') remember(MODE_KEY, next)
  }

  // Closing before the answer would lose everything that was typed when the write fails.
  const {
    saved,
    saving,
    save: write,
  } = useDraftSave(draft, onClose, () => {
    // Spread over the song as the store holds it now, the fields leave alone what the editor
    // doesn't cover, while a blank one arrives as `undefined` and replaces the old value.
    const fields = savedFields(draft)
    return song ? updateSong({ ...song, ...fields }) : addSong({ id: newSongId, ...fields })
  })

  const changed = !sameValue(draft, saved)

  function save() {
    // A title of spaces counts as missing: nothing is written, and the focus goes to the input
    // that shows the error.
    if (!draft.title.trim()) {
      setTitleMissing(true)
      titleRef.current?.focus()
    } else if (song && !changed) {
      // Written, a song of the church would count as changed here, and its later versions would stay away.
      onClose()
    } else write()
  }

  return (
    <Modal
      open
      onClose={onClose}
      dirty={changed}
      saving={saving}
      onSave={save}
      size="xl"
      icon="music"
      title={t(song ? 'songEditor.editTitle' : 'songEditor.newTitle')}
      description={song?.title}
      bodyClassName="h-140 flex-initial"
      footerAlign="between"
      footer={
        <>
          <span className="text-caption text-ink-3 tabular-nums">
            {t('songEditor.slideCount', { count: draft.slides.length })}
          </span>
          <div className="flex gap-2">
            <ModalCloseButton />
            <SaveButton type="submit" form={formId} busy={saving} />
          </div>
        </>
      }
    >
      <Form
        id={formId}
        className="flex h-full flex-col gap-3"
        onKeyDown={preventImplicitSubmit}
        onSubmit={save}
      >
        <SongDetails draft={draft} onChange={change} titleRef={titleRef} titleMissing={titleMissing} />
        <Segmented
          size="sm"
          className="shrink-0 self-start"
          ariaLabel={t('songEditor.modeLabel')}
          value={mode}
          onChange={changeMode}
          options={MODES.map((option) => ({ ...option, label: t(option.label) }))}
        />
        <div className="flex min-h-0 flex-1 gap-4">
          {mode === 'text' && <WholeTextView {...lyrics} takesFocus={!!song} onType={readText} />}
          {mode === 'slides' && <SlideBySlideView {...lyrics} onChange={(slides) => change({ slides })} />}
          {mode === 'chords' && (
            <ChordSheetView draft={draft} onChange={(chordPro) => change({ chordPro })} />
          )}
        </div>
      </Form>
    </Modal>
  )
}
