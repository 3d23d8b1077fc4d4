/*
 * Builds the context menu of a slide card, in one version for rows of the running order and one
 * for library previews. Both end with the same edit entries, which look up the song or deck while
 * the menu is being built and are hidden if it is not found. The actions for a row address the
 * item by its id, while those for a preview pass on the item itself.
 */
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { Translator } from '../../i18n.tsx'
import { openDeckEditor, openSlidePreview, openSongEditor } from '../../store/panels.ts'
import { activateSlide, cueSlide } from '../../store/show.ts'
import { getState } from '../../store/state.ts'
import { type DropdownMenuEntry, type DropdownMenuItem, MENU_SEPARATOR } from '../../ui/index.ts'
import { liveFromLibrary, previewPageActions } from './from-library.ts'

/** Hidden unless the item is a presentation that the library still has. */
export function editSlidesEntry(
  t: Translator,
  { type, deckId }: ServiceItem,
  slideId: string | null = null,
): DropdownMenuItem {
  // Other item types skip the search and end up with a hidden entry.
  const deck = type === 'deck' ? getState().decks.find(({ id }) => id === deckId) : undefined
  return {
    label: t('service.editSlides'),
    icon: 'edit',
    hidden: !deck,
    // The guard repeats the condition of `hidden`, since `deck` may be undefined here.
    onSelect: () => deck && openDeckEditor(deck.id, { slideId }),
  }
}

/**
 * If the item has no slide at this index, the id is undefined, and the default parameter of
 * `editSlidesEntry` makes it null.
 */
function editEntries(t: Translator, item: ServiceItem, slideIndex: number): DropdownMenuEntry[] {
  const song = item.type === 'song' ? getState().songs.find(({ id }) => id === item.songId) : undefined
  return [
    {
      label: t('songEditor.editTitle'),
      icon: 'edit',
      hidden: !song,
      onSelect: () => song && openSongEditor(song.id),
    },
    editSlidesEntry(t, item, item.slides[slideIndex]?.id),
  ]
}

export function slideMenu(t: Translator, item: ServiceItem, slideIndex: number): DropdownMenuEntry[] {
  // Shared by the plain cue entry and the one that opens the preview.
  const cue = () => cueSlide(item.id, slideIndex)
  return [
    { label: t('grid.menuCue'), icon: 'eye', onSelect: () => void cue() },
    {
      label: t('libraryDrawer.goLive'),
      icon: 'live',
      onSelect: () => void activateSlide(item.id, slideIndex),
    },
    MENU_SEPARATOR,
    {
      label: t('live.openPreview'),
      icon: 'maximize',
      // The preview must wait for the cue, or it could open on the slide that was cued before. If
      // the cue is rejected, it does not open.
      onSelect: () => void cue().then(() => openSlidePreview()),
    },
    ...editEntries(t, item, slideIndex),
  ]
}

export function librarySlideMenu(t: Translator, item: ServiceItem, slideIndex: number): DropdownMenuEntry[] {
  return [
    {
      label: t('libraryDrawer.addAndCue'),
      icon: 'eye',
      onSelect: () => void previewPageActions(item, slideIndex).cue(),
    },
    {
      label: t('libraryDrawer.goLive'),
      icon: 'live',
      onSelect: () => void liveFromLibrary(item, slideIndex),
    },
    MENU_SEPARATOR,
    ...editEntries(t, item, slideIndex),
  ]
}
