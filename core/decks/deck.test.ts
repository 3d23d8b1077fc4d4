/*
 * Feeds raw decks, designs and elements to the parsers and compares what comes out, which pins
 * down the faults that reject an input and those that a clamp or a default repairs. The table
 * takes one element at a time. The tests after it use whole designs and decks, up to the
 * conversion into general slides.
 */
import { expect, test } from 'vitest'
import { HASH, OTHER_HASH } from '../show/fixtures/running-order.ts'
import { deckSlides, parseDeck } from './deck.ts'
import {
  DEFAULT_DESIGN_TEXT_STYLE,
  designMediaHashes,
  parseDesignElement,
  parseSlideDesign,
} from './design.ts'

const box = { x: 0, y: 0, w: 100, h: 100 }
const rect = { kind: 'shape', shape: 'rect', fill: '#ffffff' }
const image = { kind: 'image', hash: HASH, fit: 'contain' }
const style = DEFAULT_DESIGN_TEXT_STYLE
/**
 * The ids n0, n1 and so on are distinct, so only a limit on the length can shorten such a list.
 */
const numbered = (length: number, fields: object) =>
  Array.from({ length }, (_, index) => ({ id: `n${index}`, ...fields }))

// A row is a raw element and its parsed form, or null where it is rejected. The test gives both
// the same id and box unless the row brings its own box.
test.each<[object, object | null]>([
  [{ ...rect, box: { h: 100 } }, null],
  [{ kind: 'qr', value: ' ' }, null],
  [{ ...image, hash: '../x' }, null],
  [{ kind: 'video' }, null],
  [
    { ...rect, box: { x: -5000, w: 100, h: 5000 } },
    { ...rect, box: { x: -92, y: 0, w: 100, h: 2160 } },
  ],
  [{ kind: 'shape', shape: 'triangle', radius: 0.4, stroke: { width: 0 }, opacity: 1 }, rect],
  [
    { kind: 'shape', shape: 'ellipse', fill: '#AABBCC80', radius: 9, stroke: { width: 200 }, opacity: -1 },
    {
      kind: 'shape',
      shape: 'ellipse',
      fill: '#aabbcc80',
      stroke: { color: '#ffffff', width: 100 },
      opacity: 0,
    },
  ],
  [{ ...image, fit: 'tile', crop: { x: 0, y: 0, w: 1 } }, image],
  [
    { ...image, crop: { x: -900, y: 0.5, w: 0, h: 900 } },
    { ...image, crop: { x: -200, y: 0.5, w: 0.01, h: 200 } },
  ],
  [
    { kind: 'qr', value: ' link ', fg: 'red' },
    { kind: 'qr', value: 'link', fg: '#000000', bg: '#ffffff' },
  ],
  [
    { kind: 'clock', format: 'h:mm', style: { fontFamily: 'a; b', fill: 'red' } },
    { kind: 'clock', format: 'HH:mm', style },
  ],
  [
    { kind: 'text', text: 't'.repeat(2500), style: { fontWeight: 450, fontSize: 1 } },
    { kind: 'text', text: 't'.repeat(2000), style: { ...style, fontWeight: 500, fontSize: 8 } },
  ],
])('element %#', (raw, parsed) => {
  // toStrictEqual also fails on a key that is present but undefined, so an absent option must be
  // left out altogether.
  expect(parseDesignElement({ id: 'e', box, ...raw })).toStrictEqual(parsed && { id: 'e', box, ...parsed })
})

test('a design keeps its first 40 elements and names its files', () => {
  // The id n0 occurs twice here; HASH in the result shows that the image, which comes first, is
  // the one kept.
  const elements = [{ id: 'n0', box, ...image }, null, ...numbered(45, { box, ...rect })]
  const design = parseSlideDesign({ background: { color: 'transparent', hash: OTHER_HASH }, elements })
  expect(design?.background).toEqual({ color: 'transparent', hash: OTHER_HASH, fit: 'contain' })
  expect(design?.elements).toHaveLength(40)
  expect(design && designMediaHashes(design)).toEqual([OTHER_HASH, HASH])
  expect(parseSlideDesign({ background: { color: 'none', fit: 'cover' } })?.background).toEqual({
    color: '#000000',
  })
})

test('a deck has 1 to 300 slides', () => {
  // The only slide has an unusable design, which leaves the deck without slides.
  expect(parseDeck({ id: 'd', slides: [{ id: 's', design: 'none' }] })).toBeNull()
  expect(parseDeck({ id: 'd', slides: numbered(301, { design: {} }) })?.slides).toHaveLength(300)
})

test('a designed slide is read from the top left', () => {
  // The blank text is skipped although it lies topmost; "left" at x 10 precedes "right" at x 900
  // on the same y.
  const texts = [
    ['low', 0, 500],
    ['right', 900, 100],
    [' ', 0, 0],
    ['left\nsecond', 10, 100],
  ] as const
  const elements = texts.map(([text, x, y], index) => ({
    id: `e${index}`,
    kind: 'text',
    text,
    box: { ...box, x, y },
  }))
  const deck = parseDeck({
    id: 'd',
    slides: [{ id: 's', design: { elements }, duration: 2.44, notes: 'Pause' }],
  })
  expect(deck && deckSlides(deck)).toMatchObject([
    { kind: 'design', lines: ['left', 'second', 'right', 'low'], duration: 2.4, notes: 'Pause' },
  ])
})
