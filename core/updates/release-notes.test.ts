/*
 * Checks how the notes of an update feed become one text and how that text is parsed into blocks.
 * Parsed blocks are flattened into short strings first, so that a case can show a whole document
 * on one line.
 */
import { expect, test } from 'vitest'
import { normalizeReleaseNotes, type NotesSpan, parseReleaseNotes } from './release-notes.ts'

test.for<[unknown, string | undefined]>([
  ['  hi \n', 'hi'],
  ['  ', undefined],
  [null, undefined],
  [7, undefined],
  [[{ note: 'a' }, { note: null }, null, { note: '' }, { note: 'b' }], 'a\n\nb'],
  ['x'.repeat(20_010), 'x'.repeat(20_000)],
])('the notes of a feed are normalized: case %$', ([notes, text]) => {
  expect(normalizeReleaseNotes(notes)).toBe(text)
})

/** Spans are parted by "|", and bold ones stand in braces. */
const written = (spans: NotesSpan[]) => spans.map(({ text, bold }) => (bold ? `{${text}}` : text)).join('|')

const outline = (markdown: string) =>
  parseReleaseNotes(markdown).map((block) => {
    if (block.kind === 'list') return block.items.map(written)
    return `${block.kind === 'heading' ? `h${block.level}` : 'p'} ${written(block.spans)}`
  })

// In "a****b **c" the split at "**" leaves an empty bold piece, so "a" and "b " join, and the
// unclosed bold runs to the end. Headings and paragraphs without text vanish.
test.for<[string, ReturnType<typeof outline>]>([
  ['# a\n ## b\n### c\n######  d\n####### e\n#f', ['h2 a', 'h2 b', 'h3 c', 'h3 d', 'p ####### e #f']],
  ['a\n b\n- c\n  d\n  * e\n+ f\ng\n\nh', ['p a b', ['c d', 'e', 'f'], 'p g', 'p h']],
  ['-\n\n- \n\n1. a\n---', ['p -', [''], 'p 1. a ---']],
  ['- **New** thing<img src=x onerror=alert(1)>', [['{New}| thing']]],
  ['[a](u) ![b](v) [c] [[d](w) `e<i>` [f](x', ['p a b [c] [d e [f](x']],
  ['****\n\n## <br>\n\na****b **c', ['p ab |{c}']],
  ['*a* __b__ &amp;  1 < 2 `', ['p *a* __b__ &amp;  1 < 2 `']],
])('%j', ([markdown, blocks]) => {
  // All three line ends must give the same blocks.
  for (const lineEnd of ['\n', '\r\n', '\r'])
    expect(outline(markdown.replaceAll('\n', lineEnd))).toEqual(blocks)
})

test('only the first 200 blocks are kept, and dropped ones do not count', () => {
  // "<p>" alone becomes a paragraph without text and is dropped; if it counted, the last block
  // would be heading 99.
  const blocks = outline(Array.from({ length: 300 }, (_, n) => `<p>\n# ${n}`).join('\n'))
  expect([blocks.length, blocks.at(-1)]).toEqual([200, 'h2 199'])
})
