/*
 * Feeds good and malformed values to the parsers of ids, media hashes, pane sizes and deep links,
 * and pins down what each lets through.
 */
import { expect, test } from 'vitest'
import { parseDeepLink } from './calvesta/deep-link.ts'
import { isMediaHash, isValidId } from './ids.ts'
import { DEFAULT_UI_LAYOUT, normalizeUiLayout } from './settings/ui-layout.ts'

test('an id or a hash can never be a piece of a path', () => {
  const good = ['sample-1', '1712345678901-k3j4h5', 'service-17-x_y', crypto.randomUUID(), 'a'.repeat(128)]
  const bad = [
    '',
    '..',
    '.hidden',
    'a/b',
    'a\\b',
    'C:x',
    'a b',
    '-lead',
    '%2e',
    'a\0b',
    'a\n',
    'a'.repeat(129),
    null,
    7,
  ]
  expect([...good, ...bad].filter(isValidId)).toEqual(good)
  // A list holding the hash is refused too, although a pattern test alone would turn it into the
  // same text.
  const hash = 'a'.repeat(64)
  expect([hash, hash.toUpperCase(), hash.slice(1), `${hash}\n`, [hash]].filter(isMediaHash)).toEqual([hash])
})

test('pane sizes are clamped and rounded, and fall back one by one', () => {
  // 1000 is held at 640 and 200.6 rounds to 201; the text "400" is no number, so that pane keeps
  // its default.
  const layout = normalizeUiLayout({ libraryWidth: 1000, thumbSize: 200.6, rightWidth: '400', other: 1 })
  expect(layout).toEqual({ ...DEFAULT_UI_LAYOUT, libraryWidth: 640, thumbSize: 201 })
  expect(normalizeUiLayout(null)).toEqual(DEFAULT_UI_LAYOUT)
})

// The scheme matches in either case, but "Open" and "Grace" are refused. A missing plan reads as
// null, while an empty or malformed one refuses the whole link.
test.each([
  ['calvesta-orvanta://open?church=grace&plan=p-1#x', { church: 'grace', plan: 'p-1' }],
  ['CALVESTA-ORVANTA:///open?church=grace-church', { church: 'grace-church', plan: null }],
  ['calvesta-orvanta:open?church=g', { church: 'g', plan: null }],
  ['calvesta-orvanta://Open?church=grace', null],
  ['calvesta-orvanta://open:1?church=grace', null],
  ['calvesta-orvanta://open?church=Grace', null],
  ['calvesta-orvanta://open?church=grace-', null],
  [`calvesta-orvanta://open?church=${'a'.repeat(65)}`, null],
  ['calvesta-orvanta://open?church=grace&plan=', null],
  ['calvesta-orvanta://open?church=grace&plan=a%2Fb', null],
  ['https://open?church=grace', null],
  ['not a link', null],
])('deep link %s', (text, link) => {
  expect(parseDeepLink(text)).toEqual(link)
})
