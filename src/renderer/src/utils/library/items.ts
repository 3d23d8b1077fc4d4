// The one way from a library thing to the running order, so that Add, Live, a double click and a drop agree.
import { deckSlides, type SlideDeck } from '#core/decks/deck.ts'
import type { MediaRecord } from '#core/library/media.ts'
import type { ServiceItem, ServiceItemType } from '#core/running-order/service-item.ts'
import type { Slide } from '#core/slide.ts'
import type { Song } from '#core/songs/song.ts'
import type { Translator } from '#i18n/index.ts'
import { newItemId } from '../ids.ts'

type Items = readonly ServiceItem[]
export type MediaFile = Pick<MediaRecord, 'hash' | 'kind' | 'originalName'>

export const isScriptureType = (type: ServiceItemType): boolean =>
  type === 'scripture' || type === 'scripture-bilingual'

export function songPreviewItem({ id, title, slides }: Pick<Song, 'id' | 'title' | 'slides'>): ServiceItem {
  return { id, type: 'song', title, slides, songId: id }
}

export function deckPreviewItem(deck: SlideDeck): ServiceItem {
  return { id: deck.id, type: 'deck', title: deck.name, slides: deckSlides(deck), deckId: deck.id }
}

const withFreshId = (item: ServiceItem): ServiceItem => ({ ...item, id: newItemId() })

export const songToServiceItem = (song: Pick<Song, 'id' | 'title' | 'slides'>): ServiceItem =>
  withFreshId(songPreviewItem(song))

export const deckToServiceItem = (deck: SlideDeck): ServiceItem => withFreshId(deckPreviewItem(deck))

export function mediaItemTitle(t: Translator, files: readonly MediaFile[]): string {
  const { length: count, 0: first } = files
  if (first && count === 1) return first.originalName
  if (files.every(({ kind }) => kind === 'video')) return t('media.videosTitle', { count })
  if (files.every(({ kind }) => kind === 'image')) return t('media.imagesTitle', { count })
  return t('libraryDrawer.media.mixedTitle', { count })
}

/** Audio is left out: it plays from its own section, never as a slide. */
export function mediaToServiceItem(files: readonly MediaFile[], title: string): ServiceItem {
  const shown = files.filter((file): file is MediaFile & { kind: 'image' | 'video' } => file.kind !== 'audio')
  const type = shown.length > 0 && shown.every(({ kind }) => kind === 'video') ? 'video' : 'image'
  const numbered = type === 'image' && shown.length > 1
  const slides = shown.map(({ kind, hash, originalName }, index): Slide => ({
    id: newItemId(),
    label: numbered ? `${index + 1}/${shown.length}` : originalName,
    lines: [],
    kind,
    mediaPath: hash,
  }))
  return { id: newItemId(), type, title, slides }
}

export const findSongItem = (items: Items, songId: string): ServiceItem | undefined =>
  items.find((item) => item.type === 'song' && item.songId === songId)

export const findDeckItem = (items: Items, deckId: string): ServiceItem | undefined =>
  items.find((item) => item.type === 'deck' && item.deckId === deckId)

export const singleMediaHash = ({ type, slides }: ServiceItem): string | undefined =>
  (type === 'image' || type === 'video') && slides.length === 1 ? slides[0]?.mediaPath : undefined

/** A slideshow is not found, not even by its first file. */
export const findMediaItem = (items: Items, hash: string): ServiceItem | undefined =>
  items.find((item) => singleMediaHash(item) === hash)

// Older running orders hold a verse in several short lines.
const verseTexts = ({ slides }: Pick<ServiceItem, 'slides'>): string =>
  slides.map(({ lines, secondaryLines = [] }) => `${lines.join(' ')}\t${secondaryLines.join(' ')}`).join('\n')

/** The texts count too: the same reference in another translation is another passage. */
export function findScriptureItem(items: Items, wanted: Omit<ServiceItem, 'id'>): ServiceItem | undefined {
  return items.find(
    (item) =>
      item.type === wanted.type && item.title === wanted.title && verseTexts(item) === verseTexts(wanted),
  )
}

function rowOfPreview(items: Items, preview: ServiceItem): ServiceItem | undefined {
  if (preview.type === 'song' && preview.songId) return findSongItem(items, preview.songId)
  if (preview.type === 'deck' && preview.deckId) return findDeckItem(items, preview.deckId)
  if (isScriptureType(preview.type)) return findScriptureItem(items, preview)
  const hash = singleMediaHash(preview)
  return hash ? findMediaItem(items, hash) : items.find(({ id }) => id === preview.id)
}

/** The row that already holds what a library preview shows, else the preview as a new item. */
export const serviceItemForPreview = (items: Items, preview: ServiceItem): ServiceItem =>
  rowOfPreview(items, preview) ?? withFreshId(preview)
