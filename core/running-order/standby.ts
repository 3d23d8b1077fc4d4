/*
 * Turns the stored choice of a standby screen into the hidden playlist item that shows it. The raw
 * choice is first normalized to one of three kinds of source, and the item is then built from that
 * source and the decks at hand. Null means no standby screen at either step.
 */
import { deckSlides, type SlideDeck } from '../decks/deck.ts'
import { isMediaHash, isValidId } from '../ids.ts'
import { asRecord } from '../parse.ts'
import type { Slide } from '../slide.ts'
import { type PlaylistItem, STANDBY_ITEM_ID } from './playlist.ts'

export type StandbySource =
  | { kind: 'theme' }
  | { kind: 'deck'; deckId: string }
  | { kind: 'media'; hash: string; mediaKind: 'image' | 'video' }

export function normalizeStandbySource(raw: unknown): StandbySource | null {
  const { kind, deckId, hash, mediaKind } = asRecord(raw)
  if (kind === 'theme') return { kind }
  if (kind === 'deck' && isValidId(deckId)) return { kind, deckId }
  if (kind === 'media' && isMediaHash(hash) && (mediaKind === 'image' || mediaKind === 'video')) {
    return { kind, hash, mediaKind }
  }
  return null
}

export function standbyPlaylistItem(
  source: StandbySource | null,
  decks: readonly SlideDeck[],
  title: string,
): PlaylistItem | null {
  // The id and the standby mark belong together: `parsePlaylist` keeps the mark only on an item
  // with this id.
  const item = (type: string, slides: Slide[]): PlaylistItem => ({
    id: STANDBY_ITEM_ID,
    title,
    type,
    slides,
    loop: true,
    standby: true,
  })
  if (!source) return null
  switch (source.kind) {
    case 'deck': {
      const deck = decks.find(({ id }) => id === source.deckId)
      // A deck that is no longer in the list, or has no slides, gives no item.
      return deck?.slides.length ? item('deck', deckSlides(deck)) : null
    }
    case 'media': {
      const { mediaKind: kind, hash: mediaPath } = source
      const media = { loop: true, muted: true }
      // The hash itself serves as the slide's media path, and the media kind as both item type and
      // slide kind.
      return item(kind, [{ id: 'standby-media', label: title, lines: [], kind, mediaPath, media }])
    }
    case 'theme':
      return item('blank', [{ id: 'standby-background', label: title, lines: [], kind: 'blank' }])
  }
}
