// What library rows put on a drag, and the new item that a drop makes of it.
import type { SlideDeck } from '#core/decks/deck.ts'
import { isMediaHash, isValidId, validId } from '#core/ids.ts'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { Song } from '#core/songs/song.ts'
import type { Translator } from '#i18n/index.ts'
import type { DragPayload } from '../input/dnd.ts'
import { lookupPassage } from './bible-cache.ts'
import {
  deckToServiceItem,
  type MediaFile,
  mediaItemTitle,
  mediaToServiceItem,
  songToServiceItem,
} from './items.ts'
import { passageToServiceItem } from './passages.ts'

export const MEDIA_DRAG_MAX = 20
const REFERENCE_MAX = 200

export interface DropContext {
  songs: readonly Song[]
  decks?: readonly SlideDeck[]
  mediaItems: readonly MediaFile[]
  t: Translator
}

export const songDragPayload = ({ id }: Pick<Song, 'id'>): DragPayload | null =>
  isValidId(id) ? { source: 'song', id } : null

export const deckDragPayload = ({ id }: Pick<SlideDeck, 'id'>): DragPayload | null =>
  isValidId(id) ? { source: 'deck', id } : null

export function passageDragPayload(
  id: string,
  reference: string,
  secondaryId?: string | null,
): DragPayload | null {
  const ref = reference.trim()
  if (!isValidId(id) || !ref || reference.length > REFERENCE_MAX) return null
  const secondary = isValidId(secondaryId) && secondaryId !== id ? secondaryId : null
  return { source: 'bible', id, extra: { ref, secondary } }
}

export function mediaDragPayload(hashes: readonly string[]): DragPayload | null {
  const [id, ...more] = hashes.filter(isMediaHash).slice(0, MEDIA_DRAG_MAX)
  if (!id) return null
  const extra = Object.fromEntries(more.map((hash, index) => [`m${index + 1}`, hash]))
  return { source: 'media', id, ...(more.length > 0 && { extra }) }
}

export function mediaHashesFromPayload({ source, id, extra }: DragPayload): string[] {
  if (source !== 'media') return []
  const more = Array.from({ length: MEDIA_DRAG_MAX - 1 }, (_, index) => extra?.[`m${index + 1}`])
  return [...new Set([id, ...more].filter(isMediaHash))]
}

async function droppedPassage({ id, extra }: DragPayload): Promise<ServiceItem | null> {
  if (typeof extra?.ref !== 'string' || !extra.ref.trim()) return null
  const passage = await lookupPassage(id, extra.ref, validId(extra.secondary)).catch(() => null)
  return passage && passageToServiceItem(passage)
}

/** Always a new item: whether a row is reused instead is the drop's decision. */
export async function serviceItemFromPayload(
  payload: DragPayload,
  { songs, decks, mediaItems, t }: DropContext,
): Promise<ServiceItem | null> {
  const isDragged = ({ id }: { id: string }) => id === payload.id
  switch (payload.source) {
    case 'song': {
      const song = songs.find(isDragged)
      return song ? songToServiceItem(song) : null
    }
    case 'deck': {
      const deck = decks?.find(isDragged)
      return deck ? deckToServiceItem(deck) : null
    }
    case 'media': {
      const files = mediaHashesFromPayload(payload).flatMap(
        (hash) => mediaItems.find((file) => file.hash === hash) ?? [],
      )
      return files.length > 0 ? mediaToServiceItem(files, mediaItemTitle(t, files)) : null
    }
    case 'bible':
      return droppedPassage(payload)
    case 'service':
      return null
  }
}
