/*
 * Shows a found passage as a card that can be previewed, taken live, added to the running order or
 * dragged there. The card keeps no state: its border and its add button follow the store, and its
 * clicks go to the shared passage actions. Those are called without a position, so they start at
 * the first verse.
 */
import { useMemo } from 'react'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { Button, cn, Icon, IconButton, titleIfCut, TypeTile } from '../../ui/index.ts'
import { findPassageItem } from '../../utils/library/passages.ts'
import { ADD_BUTTON_CLASS } from '../library/library-header.tsx'
import type { BiblesInUse, PassageResult } from './look-up.ts'
import {
  addAndCueAt,
  dragReference,
  goLiveAt,
  previewedReference,
  previewPassage,
} from './passage-actions.ts'

export function PassageCard({ bibles, passage }: { bibles: BiblesInUse; passage: PassageResult }) {
  const t = useT()
  // A passage without a second reference takes the first in its place. The heading then finds the
  // two equal and prints one; when they differ, as in Psalm 23 and Psalm 22, it prints both with a
  // dot between.
  const { reference, secondaryReference = reference, translations, verses } = passage
  // The comparison is made inside the selector, so the card renders again only when the answer
  // changes, not at each change of the preview.
  const previewed = useStore((state) => previewedReference(state) === reference)
  const serviceItems = useStore((state) => state.serviceItems)
  // The button's tick uses the same search as `addAndCueAt`, which hands on the item already there
  // instead of making another. It runs again only when the order or the passage changes.
  const inOrder = useMemo(() => !!findPassageItem(serviceItems, passage), [serviceItems, passage])

  return (
    <div
      draggable
      onDragStart={(event) => dragReference(event, bibles, passage.query)}
      className={cn(
        'mx-1.5 mb-1.5 flex flex-wrap items-center gap-x-2 gap-y-1.5 rounded-cta border p-1.5',
        previewed ? 'border-brand-ink' : 'border-line-strong',
      )}
    >
      <div className="flex min-w-0 grow basis-44 items-center gap-2.5">
        <TypeTile type="scripture" />
        <div className="min-w-0">
          <h3 className="line-clamp-2 font-semibold wrap-break-word text-ink">
            {secondaryReference === reference ? reference : `${reference} · ${secondaryReference}`}
          </h3>
          <p className="flex text-2xs whitespace-pre text-ink-3">
            <span className="overflow-hidden text-ellipsis" onMouseEnter={titleIfCut}>
              {translations.join(' + ')}
            </span>
            {` · ${t('bible.verses', { count: verses.length })}`}
          </p>
        </div>
      </div>
      <div className="ml-auto flex items-center gap-1">
        <IconButton
          icon="eye"
          size="iconSm"
          label={t('libraryDrawer.bible.previewPassage')}
          pressed={previewed}
          onClick={() => previewPassage(passage)}
        />
        <Button
          variant="live"
          title={t('libraryDrawer.bible.livePassage')}
          className="h-7 rounded-inner px-2 text-caption"
          onClick={() => goLiveAt(passage)}
        >
          <Icon name="live" size={14} />
          {t('bible.live')}
        </Button>
        <IconButton
          icon={inOrder ? 'check' : 'plus'}
          className={cn(!inOrder && [ADD_BUTTON_CLASS, 'text-brand-ink'])}
          size="iconSm"
          label={inOrder ? t('libraryDrawer.cueExisting') : `${t('ui.add')} · ${reference}`}
          onClick={() => addAndCueAt(passage)}
        />
      </div>
    </div>
  )
}
