/*
 * Offers the selected verses in a bar, and opens the sheet that presents them. Nothing is drawn
 * until the verses are loaded and some are selected. The sheet gets one slide with a preview of
 * the text, and the selection is cleared once the passage has been shown.
 */
import { dotted } from '../../shared/texts.ts'
import { Icon } from '../icon.tsx'
import { L } from '../texts.ts'
import { useBible } from './bible.ts'
import { openSheet } from './sheet.ts'

const PREVIEW_CHARS = 280

const clearSelection = () => useBible.setState({ selection: null })

export function SelectionBar() {
  const { bible, second, book, chapter, verses, selection } = useBible()
  if (!bible || !book || chapter === null || !Array.isArray(verses) || !selection) return null

  const { from, to } = selection
  // Indexes from 0 become numbers from 1: chapter 2 with verses 15 to 17 reads `3:16-18`, and a
  // single verse has no dash.
  const title = `${book.name} ${chapter + 1}:${from + 1}${to > from ? `-${to + 1}` : ''}`
  const subtitle = [bible, ...(second ? [second] : [])]
    .map(({ abbreviation, name }) => abbreviation || name)
    .join(' + ')
  const text = verses
    .slice(from, to + 1)
    .filter(Boolean)
    .join(' ')
  // The passage is sent as indexes, not as text, so cutting the text to 280 characters affects
  // only the preview.
  const payload = { bibleId: bible.id, book: book.idx, chapter, from, to, secondaryId: second?.id ?? null }
  const open = () =>
    openSheet({
      title,
      subtitle,
      slides: [{ id: 'passage', label: '', lines: [text.slice(0, PREVIEW_CHARS)] }],
      command: () => ({ cmd: 'present-verse', payload }),
      onShown: clearSelection,
    })

  return (
    <div className="selection">
      <button className="button primary" onClick={open}>
        <span className="cut">{dotted(title, subtitle)}</span>
        <Icon name="chevronRight" size={16} />
      </button>
      <button className="button" onClick={clearSelection}>
        {L.cancelSelection}
      </button>
    </div>
  )
}
