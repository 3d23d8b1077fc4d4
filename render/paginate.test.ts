/*
 * Checks how `expandSlides` cuts text slides into pages, with `approximateMeasure` in place of
 * real font metrics. Most cases go through `pagesOf`, which expands one slide and lets a test
 * choose running text or whole lines. They look at page fields, at where text may be broken and at
 * how a translation is shared out. The last tests compare the result with a plain word-by-word
 * search and put a ceiling on the number of measurements.
 */
import { expect, test } from 'vitest'
import type { Slide } from '#core/slide.ts'
import { type PresentationTheme, REFERENCE_PLACEMENTS } from '#core/themes/theme.ts'
import { HASH_A, prose, textSlide, videoSlide } from './fixtures/show.ts'
import { buildBlocks } from './layout/text-blocks.ts'
import { FALLBACK_THEME, textArea, themeLook } from './layout/theme-look.ts'
import { expandSlides, secondaryIndex } from './paginate.ts'
import { approximateMeasure } from './text/measure.ts'
import { splitWords } from './text/words.ts'
import { blocksHeight } from './text/wrap.ts'

const THEME = { ...FALLBACK_THEME, fontSize: 5 }
const pagesOf = (slide: Slide, flow = false, theme = THEME) =>
  expandSlides([slide], theme, approximateMeasure, { flow })
const numbered = (word: string, count: number) =>
  Array.from({ length: count }, (_, index) => `${word} ${index + 1}`)

// The empty `secondaryLines` must be gone from the pages, since `rest` holds everything but
// `lines`. The id counts pages from 0 and the label from 1, so `b:p:1` goes with "(2)".
test('a long slide becomes numbered pages that keep its other fields', () => {
  const pages = pagesOf(
    textSlide(numbered('verso', 14), { id: 'b', label: 'Verse 2', duration: 5, secondaryLines: [] }),
  )
  expect(pages.map(({ lines, ...rest }) => [lines.length, rest])).toEqual([
    [5, { id: 'b', label: 'Verse 2', duration: 5 }],
    [5, { id: 'b:p:1', label: 'Verse 2 (2)', duration: 5 }],
    [4, { id: 'b:p:2', label: 'Verse 2 (3)', duration: 5 }],
  ])
})

// The last case relies on a page taking at least one line even if that line does not fit;
// otherwise the 90 words could never be placed.
test.each([
  ['lines stay lines', ['Dio ha tanto', 'amato'], false, [['Dio ha tanto', 'amato']]],
  ['running text is joined', ['Dio ha  tanto', 'amato'], true, [['Dio ha tanto amato']]],
  ['no text is still a page', [' '], true, [[]]],
  ['a line too long for a page gets its own', ['a', prose(90), 'b'], false, [['a'], [prose(90)], ['b']]],
])('%s', (_what, lines, flow, pages) => {
  expect(pagesOf(textSlide(lines), flow).map((page) => page.lines)).toEqual(pages)
})

// `expandSlides` returns a new array when the theme is null, hence `toEqual` on the contents.
test('other kinds of slide, and all slides without a theme, are left alone', () => {
  const long = textSlide(numbered('verso', 50))
  expect(expandSlides([long], null, approximateMeasure)).toEqual([long])
  expect(pagesOf({ ...long, kind: 'design' })).toEqual([{ ...long, kind: 'design' }])
  expect(pagesOf(videoSlide(HASH_A))).toEqual([videoSlide(HASH_A)])
})

// Both texts have the same number of words, so `secondaryIndex` gives back the index it was given
// and each page's translation can be predicted by replacing the word.
test('each page carries the translation of its own lines', () => {
  const pages = pagesOf(textSlide(numbered('uno', 120), { secondaryLines: numbered('one', 120) }), true)
  expect(pages.length).toBeGreaterThan(5)
  for (const { lines, secondaryLines } of pages)
    expect(secondaryLines).toEqual([lines[0]?.replaceAll('uno', 'one')])
})

const CHINESE = '耶稣说：「我就是道路、真理、生命；若不藉着我，没有人能到父那里去。」'.repeat(14)

test.each([
  ['first', [CHINESE], [prose(120)], 'lines'],
  ['second', [prose(120)], [CHINESE], 'secondaryLines'],
  ['alone in second place', [], [CHINESE], 'secondaryLines'],
] as const)('text without spaces is shared out over the pages: %s', (_, lines, secondaryLines, field) => {
  // The third case has no first language, so it takes the branch of `paginate` that calls itself
  // with the second language as the first.
  const pages = pagesOf(textSlide([...lines], { secondaryLines: [...secondaryLines] }), true)
  const pieces = pages.map((page) => page[field]?.[0] ?? '')
  expect(pieces.length).toBeGreaterThan(1)
  expect(pieces.join('')).toBe(CHINESE)
  // No piece may be empty, begin with a closing mark or a comma, or end with an opening bracket.
  expect(pieces.filter((piece) => /^$|^[：、；，。」]|「$/.test(piece))).toEqual([])
})

test.each(['\u00a0', '\u202f', ' '])('French punctuation keeps its space %j and begins no page', (space) => {
  // Each added word moves the page break along, so that for some lengths it would fall at the
  // punctuation if that were allowed.
  for (let words = 1; words < 40; words++) {
    const verse = `${prose(words)} l'épée${space}?${space}»`
    const pieces = pagesOf(textSlide([verse]), true).flatMap(({ lines }) => lines)
    // Joining with a plain space shows a break at a no-break space, because the result would
    // differ from the verse. A break at the plain space would pass here, and is caught by the next
    // check.
    expect(pieces.join(' ')).toBe(verse)
    expect(pieces.at(-1)).toContain("l'épée")
  }
})

test('a quotation mark that stands alone before its word ends no page', () => {
  for (let words = 1; words < 40; words++) {
    const verse = `${prose(words)} « Abandonnez-vous`
    const pieces = pagesOf(textSlide([verse]), true).flatMap(({ lines }) => lines)
    expect(pieces.join(' ')).toBe(verse)
    // If the mark ended a page, the last piece would be the final word without it.
    expect(pieces.at(-1)).toContain('«')
  }
})

test('a second language alone is paginated in its own, smaller style', () => {
  // Eight lines fit here, against five of the first language in the first test, so the page must
  // have been measured in the second language's style.
  const pages = pagesOf(textSlide([], { secondaryLines: numbered('one', 10) }))
  expect(pages.map(({ lines, secondaryLines }) => [lines.length, secondaryLines?.length])).toEqual([
    [0, 8],
    [0, 2],
  ])
})

test('a stored theme with a broken size does not put every word on a page', () => {
  // A height that came out as NaN would make each comparison in `fits` false, and `mostThatFit`
  // would then settle for one word a page.
  const broken = { ...THEME, fontSize: 'large', lineHeight: undefined } as unknown as PresentationTheme
  expect(pagesOf(textSlide([prose(8)]), true, broken)).toHaveLength(1)
})

test.each(REFERENCE_PLACEMENTS.slice(0, 5))(
  'pages are as full as can be and lose nothing: %s',
  (referencePlacement) => {
    const theme = { ...THEME, referencePlacement }
    const look = themeLook(theme)
    const { width, height } = textArea(look)
    const [first, second] = [splitWords(prose(700)), splitWords(prose(811, 2))]
    const reference = { primary: 'Giovanni 3:16-21', secondary: 'John 3:16-21' }
    // The two texts differ in length, so the cut is proportional: after 10 of 700 words the second
    // language is cut at 10 × 811 / 700 = 11.59, rounded to 12.
    const cut = (index: number) => secondaryIndex(index, first.length, second.length)
    // The reference flags depend on the range tried, as a reference may take up room on some pages
    // and not on others.
    const page = (start: number, end: number) => ({
      lines: [first.slice(start, end).join(' ')],
      secondaryLines: [second.slice(cut(start), cut(end)).join(' ')],
      reference: { ...reference, firstPage: start === 0, lastPage: end === first.length },
    })
    const fits = (start: number, end: number) =>
      blocksHeight(buildBlocks(page(start, end), look, theme), look.frame, 1, width, approximateMeasure) <=
      height + 0.5

    const wordByWord = []
    // `start = end++` begins the next page where the last one ended and gives it one word before
    // anything is measured, so the loop advances even if that word does not fit.
    for (let start = 0, end = 1; start < first.length; start = end++) {
      while (end < first.length && fits(start, end + 1)) end++
      wordByWord.push(page(start, end))
    }

    const pages = pagesOf(textSlide(first, { secondaryLines: second, reference }), true, theme)
    // `toMatchObject` is used because the real pages also carry fields such as `id` and `label`.
    expect(pages).toMatchObject(wordByWord)
    expect(pages.flatMap(({ secondaryLines }) => secondaryLines).join(' ')).toBe(second.join(' '))
  },
)

test('a long passage costs a few measurements for each word', () => {
  let measurements = 0
  // The comma expression counts the call and then returns the real measurement. The limit of six
  // calls a word fails if the search measures far more text than a page holds.
  const measure = (text: string, font: string) => (measurements++, approximateMeasure(text, font))
  expandSlides([textSlide([prose(25_000)])], THEME, measure, { flow: true })
  expect(measurements).toBeLessThan(25_000 * 6)
})
