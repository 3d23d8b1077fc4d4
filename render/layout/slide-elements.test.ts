/*
 * Checks how slides and themes become stage elements, mostly through slideElements, with
 * backgroundElements tested on its own. The cases spread small changes over FALLBACK_THEME, so the
 * expected pixels depend on its values, such as paddingV 8 and paddingH 10. toMatchObject compares
 * only the named fields, but the length of an array must match, so an extra or missing element
 * fails a case.
 */
import { expect, test } from 'vitest'
import { DEFAULT_DESIGN_TEXT_STYLE } from '#core/decks/design.ts'
import type { Slide } from '#core/slide.ts'
import { DEFAULT_BACKGROUND_ANIMATION, type PresentationTheme } from '#core/themes/theme.ts'
import type { TextElement } from '../elements.ts'
import { HASH_A, textSlide, videoSlide } from '../fixtures/show.ts'
import { backgroundElements } from './background.ts'
import { slideElements } from './slide-elements.ts'
import { FALLBACK_THEME } from './theme-look.ts'

type Theme = Partial<PresentationTheme>

/**
 * The cast holds because a text slide gives only text elements here: the words first, then the
 * captions.
 */
const textOf = (slide: Partial<Slide>, theme: Theme) =>
  slideElements(textSlide(['a'], slide), { ...FALLBACK_THEME, ...theme }).slide as TextElement[]

const reference = { primary: 'Jn 3' }
const BLACK = { kind: 'shape', fill: '#000', bleed: true }

// An image theme without media still gives the black backdrop and nothing else, even when it names
// a colour.
test.each<[Theme, object[]]>([
  [{ background: 'red' }, [{ fill: 'red' }]],
  [{ background: 'red', backgroundType: 'image' }, [BLACK]],
  [
    { backgroundType: 'video', backgroundMedia: HASH_A, backgroundOpacity: 0.4 },
    [BLACK, { kind: 'video', loop: true, muted: true, opacity: 0.4 }],
  ],
  [{ backgroundType: 'animated' }, [{ animation: DEFAULT_BACKGROUND_ANIMATION }]],
])('the background of %j', (theme, background) => {
  expect(backgroundElements({ ...FALLBACK_THEME, ...theme })).toMatchObject(background)
})

// The last two columns are the `media` and `slide` lists. A video without a file leaves both
// empty: its lines aren't drawn in its place.
test.each<[string, Slide, object[], object[]]>([
  ['a video', videoSlide(HASH_A), [BLACK, { fit: 'contain', loop: false, muted: false }], []],
  [
    'a background image',
    videoSlide(HASH_A, { kind: 'image', media: { background: true } }),
    [BLACK, { kind: 'image', fit: 'cover' }],
    [],
  ],
  [
    'a camera',
    textSlide([], { kind: 'live', live: { label: 'Cam' } }),
    [],
    [BLACK, { kind: 'live', label: 'Cam' }],
  ],
  ['a video without its file', textSlide(['a'], { kind: 'video' }), [], []],
  ['a blank slide', textSlide(['a'], { kind: 'blank' }), [], []],
])('the elements of %s', (_what, slide, media, content) => {
  expect(slideElements(slide, FALLBACK_THEME)).toMatchObject({ media, slide: content })
})

// The last two columns are [y, height] of the text box and of the caption. With paddingV 8 the
// inner padding of 153.6 px already clears the caption, so the box stays whole. With paddingV 2 it
// is 38.4 px, and the box ends at 992 + 38.4 = 1030.4, which stops the words exactly at the
// caption's top. Without padding the box itself has to end there, or start at 16 + 72 = 88 under a
// caption at the top.
test.each<[Partial<Slide>, Theme, number[], number[]]>([
  [{ footer: '©' }, {}, [0, 1080], [992, 72]],
  [{ footer: '©' }, { paddingV: 2 }, [0, 1030.4], [992, 72]],
  [{ reference }, { referencePlacement: 'topLeft' }, [0, 1080], [16, 72]],
  [{ reference }, { referencePlacement: 'topLeft', paddingV: 0 }, [88, 992], [16, 72]],
  [{ reference }, { referenceFontSize: 3, paddingV: 0 }, [0, 978], [978, 86]],
])('text keeps clear of the caption of %j under %j', (slide, theme, text, caption) => {
  expect(textOf(slide, theme).map(({ box }) => [box.y, box.h])).toEqual([text, caption])
})

// The bottom caption follows the theme's alignment and its side padding, 10 percent of 1920 = 192,
// while a corner placement brings its own alignment and 48 px.
test.each<[Theme, object]>([
  [{ textAlign: 'left' }, { align: 'left', verticalAlign: 'bottom', padding: { x: 192 } }],
  [{ referencePlacement: 'topRight' }, { align: 'right', verticalAlign: 'top', padding: { x: 48 } }],
])('a caption under %j names both languages', (theme, frame) => {
  const [, caption] = textOf(
    { reference: { primary: 'Gv 3 ', secondary: 'Jn 3' } },
    { ...theme, referenceFormat: 'dash' },
  )
  expect(caption).toMatchObject({ frame, blocks: [{ lines: ['— Gv 3 · Jn 3'] }] })
})

// The last column has one entry for each block, primary then secondary. A caption element would
// add another entry, so these cases also prove that no separate caption is drawn. ' Jn 3' equals
// the primary name once trimmed, so that row counts as having a single name and only the last
// block carries it.
test.each<[Theme, object, (string | undefined)[]]>([
  [{ referencePlacement: 'inlineStart', referenceFormat: 'dash' }, {}, ['Jn 3 —', undefined]],
  [{ referencePlacement: 'inlineStart' }, { firstPage: false }, [undefined, undefined]],
  [
    { referencePlacement: 'inlineEnd', referenceFormat: 'dash' },
    { secondary: ' Jn 3' },
    [undefined, '— Jn 3'],
  ],
  [{ referencePlacement: 'inlineEnd' }, { lastPage: false }, [undefined, undefined]],
  [{ referencePlacement: 'lineAbove' }, { firstPage: false }, ['Jn 3', undefined]],
  [
    { referencePlacement: 'lineBelow', referenceFormat: 'parentheses' },
    { secondary: 'Gv 3' },
    ['(Jn 3)', '(Gv 3)'],
  ],
  [{ referencePlacement: 'none' }, {}, [undefined, undefined]],
])('which language carries the reference under %j with %j', (theme, page, carried) => {
  const elements = textOf({ secondaryLines: ['b'], reference: { ...reference, ...page } }, theme)
  expect(elements.flatMap(({ blocks }) => blocks.map(({ attachment }) => attachment?.text))).toEqual(carried)
})

// The transparent background adds no element of its own, the slide's `lines` are ignored, and the
// opacity of a filled text goes to both the fill and the words.
test('a design is drawn in its own order, over the theme when it is transparent', () => {
  const box = { x: 1, y: 2, w: 30, h: 40 }
  const slide = textSlide(['ignored'], {
    kind: 'design',
    design: {
      background: { color: 'transparent' },
      elements: [
        {
          id: 't',
          box,
          opacity: 0.5,
          kind: 'text',
          text: 'a\nb',
          style: { ...DEFAULT_DESIGN_TEXT_STYLE, fill: '#112233' },
        },
        { id: 'i', box, kind: 'image', hash: HASH_A, fit: 'cover' },
      ],
    },
  })
  expect(slideElements(slide, FALLBACK_THEME).slide).toMatchObject([
    { id: 'd-t-fill', box, fill: '#112233', opacity: 0.5 },
    { id: 'd-t', box, opacity: 0.5, blocks: [{ lines: ['a', 'b'] }] },
    { id: 'd-i', kind: 'image' },
  ])
})
