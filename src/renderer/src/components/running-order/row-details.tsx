/*
 * Draws the picture and the line of facts for one row of the running order. Both take the item's
 * pages from the same place: the published version when there is one, otherwise the slides on the
 * item itself. That keeps the thumbnail and the slide count in step with each other. Each value is
 * selected from the store separately, so a row is redrawn only for what it shows.
 */
import { useDeferredValue } from 'react'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { useT } from '../../i18n.tsx'
import { type StoreState, useStore } from '../../store/state.ts'
import { Icon, ITEM_TYPE_KEY, TypeTile } from '../../ui/index.ts'
import { publishedItem, useItemTheme } from '../slides/item-pages.ts'
import { Thumbnail } from '../slides/thumbnail.tsx'

/**
 * A published item without slides still wins over the item's own, as only null or undefined falls
 * through.
 */
const pagesOf = (state: StoreState, item: ServiceItem) => publishedItem(state, item.id)?.slides ?? item.slides

export const pageCountOf = (state: StoreState, item: ServiceItem): number => pagesOf(state, item).length

export function ItemThumb({ item }: { item: ServiceItem }) {
  // Undefined for an item without pages, which then gets the tile of its type instead of a
  // picture.
  const page = useStore((state) => pagesOf(state, item)[0])
  // Sets the width for a height of 36 pixels: at 16:9 that is 36 × 16 / 9 = 64 pixels.
  const aspectRatio = useStore((state) => state.outputAspectRatio)
  const theme = useItemTheme(item)
  // Until the first pages are cut the themes' fonts are missing, and a picture would only be drawn twice. Then it waits
  // for the answer to those pages, with which the show can begin.
  const hasPages = useDeferredValue(useStore((state) => state.playlist.length > 0))
  if (!hasPages) return null
  return (
    <span aria-hidden className="pointer-events-none flex h-full items-center justify-center">
      {page ? (
        // An upright screen would be taller than the row.
        <span style={{ width: 36 * aspectRatio }} className="max-w-full overflow-hidden rounded-inner">
          <Thumbnail slide={page} theme={theme} itemType={item.type} aspectRatio={aspectRatio} />
        </span>
      ) : (
        <TypeTile type={item.type} />
      )}
    </span>
  )
}

export function DetailLine({ item }: { item: ServiceItem }) {
  const t = useT()
  const { plannedTime, durationMin } = item
  const count = useStore((state) => pageCountOf(state, item))
  // Undefined both for an item that follows the active theme and for one whose theme no longer
  // exists; the line then names no theme.
  const themeName = useStore((state) => state.presentationThemes.find(({ id }) => id === item.themeId)?.name)
  return (
    <span className="whole-facts text-2xs text-ink-3 tabular-nums">
      {plannedTime && (
        <span>
          <span className="sr-only">{t('service.plannedStart')} </span>
          {plannedTime} ·{' '}
        </span>
      )}
      <span className="@max-sm:hidden">{t(`itemType.${ITEM_TYPE_KEY[item.type]}`)} · </span>
      <span>{t('service.slides', { count })}</span>
      {!!durationMin && <span> · {t('service.minutes', { count: durationMin })}</span>}
      {themeName && (
        <span>
          {' · '}
          <Icon name="palette" size={11} className="mr-0.75 inline align-[-1.5px]" />
          {themeName}
        </span>
      )}
    </span>
  )
}
