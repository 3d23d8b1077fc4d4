import type { ServiceItem } from '#core/running-order/service-item.ts'
import { slideIdOfPage } from '#core/show/follow-pages.ts'
import type { Slide } from '#core/slide.ts'
import { isScriptureType } from '../../utils/library/items.ts'

const withoutCopyNumber = (id: string): string => id.replace(/\.\d+$/, '')

function sameContent(type: ServiceItem['type'], a: Slide, b: Slide): boolean {
  if (isScriptureType(type)) return a.label === b.label
  if (a.mediaPath) return a.mediaPath === b.mediaPath
  return type === 'song' && a.label === b.label && a.lines.join('\n') === b.lines.join('\n')
}

/**
 * Where a page of a library preview is among the pages of the row that holds the same thing; -1 when the row lacks
 * its slide. The row may be arranged or broken by another theme, so the page's number says nothing.
 */
export function findPageInRow(
  preview: ServiceItem,
  page: Slide,
  row: ServiceItem,
  rowPages: readonly Slide[],
): number {
  const slide = preview.slides.find(({ id }) => id === page.id || id === slideIdOfPage(page.id))
  if (!slide) return -1
  // A song's slide ids are positions: in a row from an older saved service the same id can be another section.
  const candidates = row.slides.filter(({ label }) => row.type !== 'song' || label === slide.label)
  const twin =
    candidates.find(({ id }) => id === slide.id) ??
    candidates.find(({ id }) => withoutCopyNumber(id) === slide.id) ??
    candidates.find((candidate) => sameContent(row.type, slide, candidate))
  if (!twin) return -1
  const indexOf = (pageId: string) => rowPages.findIndex(({ id }) => id === pageId)
  const samePage = indexOf(twin.id + page.id.slice(slide.id.length))
  return samePage >= 0 ? samePage : indexOf(twin.id)
}
