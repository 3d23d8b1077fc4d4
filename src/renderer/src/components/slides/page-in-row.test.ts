/*
 * Looks up pages of one fixed preview in a different row for each case, with both sides written as
 * short strings that are turned into slides and pages.
 */
import { expect, it } from 'vitest'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { textSlide } from '#render/fixtures/show.ts'
import { findPageInRow } from './page-in-row.ts'

/** "id=label"; an id with ":p:" is a further page of the slide before it. */
function paged(type: ServiceItem['type'], written: string) {
  // "s0=V s0:p:1=V" becomes two pages but one slide, s0. The label is also the slide's text, so
  // equal labels mean equal words.
  const pages = written.split(' ').map((entry) => {
    const [id = '', label = ''] = entry.split('=')
    return textSlide([label], { id, label })
  })
  return { pages, item: { id: 'i', type, title: '', slides: pages.filter(({ id }) => !id.includes(':p:')) } }
}

const PREVIEW = 's0=V s0:p:1=V s1=C s2=C'

// After the name come the item type, the preview page's index, the row and the expected index. In
// the second case s0:p:1 is the row's third page, hence 2.
it.each([
  ['an arranged row', 'song', 2, 's1=C s0=V', 0],
  ['the same page', 'song', 1, 's1=C s0=V s0:p:1=V', 2],
  ['a slide that the row keeps on one page', 'song', 1, 's1=C s0=V', 1],
  ['a copy, before a twin with the same words', 'song', 3, 's1=C s2.2=C', 1],
  ['a repeat that the row has once', 'song', 3, 's0=V s1=C', 1],
  ['a section that the row lacks', 'song', 2, 's0=V', -1],
  ['an older text in which the id is another section', 'song', 2, 's0=V s1=B', -1],
  ['a verse under a fresh id', 'scripture', 1, 'a=U b=V b:p:1=V', 2],
] as const)('finds a page of a preview in its row: %s', (_, type, index, written, expected) => {
  const [preview, row] = [paged(type, PREVIEW), paged(type, written)]
  expect(findPageInRow(preview.item, preview.pages[index]!, row.item, row.pages)).toBe(expected)
})
