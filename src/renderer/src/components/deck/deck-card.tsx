/*
 * Shows one deck in the library as a card with a cover, its name and its slide count. A click puts
 * the deck into the preview, and the menu, the delete action and dragging pass it on to the store
 * or to the deck actions. The thumbnail and the menu button are mounted only while LibraryCard
 * reports the card as near, which keeps a long library light. The card holds no state of its own:
 * whether it is previewed or in the service comes from the parent.
 */
import { memo, type MouseEvent, useMemo } from 'react'
import { deckSlideToSlide, type SlideDeck } from '#core/decks/deck.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { useT } from '../../i18n.tsx'
import { openDeckEditor } from '../../store/panels.ts'
import { addAndCue, presentNow, setPreviewItem } from '../../store/running-order.ts'
import { Badge, cn, DropdownMenu, Icon, useConfirm } from '../../ui/index.ts'
import { setDragPayload } from '../../utils/input/dnd.ts'
import { aimDoubleClick, isRepeatedClick } from '../../utils/input/double-click.ts'
import { isSelectClick } from '../../utils/input/multi-select.ts'
import { deckDragPayload } from '../../utils/library/drag.ts'
import { deckPreviewItem } from '../../utils/library/items.ts'
import { CardButton, CardPicture, LibraryCard } from '../library/library-card.tsx'
import { RowText } from '../library/library-row.tsx'
import { editEntry } from '../library/row-entries.ts'
import { Thumbnail } from '../slides/thumbnail.tsx'
import { askAndDeleteDeck, duplicateDeck, itemFor, shownName } from './deck-actions.ts'

interface DeckCardProps {
  deck: SlideDeck
  aspect: number
  theme: PresentationTheme | undefined
  inService: boolean
  /** The slide grid shows it. */
  previewed: boolean
}

/**
 * The memo compares props by identity, so an edit has to arrive as a new deck object; a deck
 * changed in place would leave the old card standing.
 */
export const DeckCard = memo(({ deck, aspect, theme, inService, previewed }: DeckCardProps) => {
  const t = useT()
  const confirm = useConfirm()
  // The first slide is the cover, so a deck must have at least one. It is converted again only
  // when the deck object changes.
  const cover = useMemo(() => deckSlideToSlide(deck.slides[0]!), [deck])
  const name = shownName(deck)
  // Without a payload the card cannot be dragged.
  const payload = deckDragPayload(deck)
  // itemFor is called at the moment of the action and not during render, so it finds an item that
  // has joined the running order since.
  const goLive = () => void presentNow(itemFor(deck))

  function preview(event: MouseEvent) {
    // A repeated click ends here, before it can set the preview or aim a second time.
    if (isRepeatedClick(event)) return
    // A selecting click gets no action for a double click, so it cannot take the deck live, but it
    // still sets the preview.
    aimDoubleClick(event, isSelectClick(event) ? undefined : goLive)
    setPreviewItem(deckPreviewItem(deck))
  }

  return (
    <LibraryCard
      name={name}
      menu={[
        { label: t('libraryDrawer.addAndCue'), icon: 'plus', onSelect: () => void addAndCue(itemFor(deck)) },
        { label: t('libraryDrawer.goLive'), icon: 'live', onSelect: goLive },
        editEntry(t, () => openDeckEditor(deck.id)),
        { label: t('ui.duplicate'), icon: 'copy', onSelect: () => void duplicateDeck(deck) },
      ]}
      onDelete={() => askAndDeleteDeck(confirm, deck)}
      draggable={!!payload}
      onDragStart={(event) => payload && setDragPayload(event, payload)}
      className={cn(previewed ? 'bg-brand-tint ring-2 ring-brand-1' : 'hover:ring-line-strong')}
    >
      {({ near, dropdown }) => (
        <>
          <CardButton aria-current={previewed || undefined} onClick={preview}>
            <CardPicture aspect={aspect}>
              {near && <Thumbnail slide={cover} theme={theme} itemType="deck" aspectRatio={aspect} />}
            </CardPicture>
            <span className="flex items-center gap-2 px-2 py-1.5">
              <RowText title={name}>{t('decks.slides', { count: deck.slides.length })}</RowText>
              {deck.source === 'pdf' && <Badge tone="deck">PDF</Badge>}
              {inService && (
                <Icon
                  name="check"
                  size={14}
                  label={t('libraryDrawer.inService')}
                  className="text-brand-ink"
                />
              )}
            </span>
          </CardButton>
          {near && (
            <div className="absolute top-1 right-1 flex opacity-0 group-focus-within/row:opacity-100 group-hover/row:opacity-100 has-aria-expanded:opacity-100">
              <DropdownMenu {...dropdown} className="bg-raised" />
            </div>
          )}
        </>
      )}
    </LibraryCard>
  )
})
