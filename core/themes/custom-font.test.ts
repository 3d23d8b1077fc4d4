/*
 * Checks which stored fonts the parser refuses, which fields it repairs instead, and how a family
 * name becomes an id.
 */
import { expect, test } from 'vitest'
import { HASH } from '../show/fixtures/running-order.ts'
import { customFontId, parseCustomFont } from './custom-font.ts'

const face = { hash: HASH, ext: 'ttf', weight: 400, italic: false }
const font = { id: 'font-lora', family: 'Lora', category: 'sans', source: 'file', faces: [face] }

test('a font is refused when it could break out of a style or a path, or has no face', () => {
  // Both weights would round into the range, to 1 and 1000, so they show that the range is tested
  // before rounding.
  const badFaces = [{ hash: '../x' }, { ext: 'exe' }, { weight: 0.6 }, { weight: 1000.4 }]
  // The valid face stands behind 36 nulls, and the list is cut before its entries are parsed, so
  // it is not reached.
  const faults = [
    { family: 'x"), url(' },
    { id: '../x' },
    { faces: [...Array<null>(36).fill(null), face] },
    ...badFaces.map((fields) => ({ faces: [{ ...face, ...fields }] })),
  ]
  expect(faults.filter((fields) => parseCustomFont({ ...font, ...fields }))).toEqual([])
})

test('a weight range is kept only when it rises', () => {
  const variable = { ...face, weight: 100, weightMax: 900 }
  // 399.5 rounds to 400, its top of 100 is dropped as lower, and an italic of 1 is not true.
  const faces = [variable, { ...face, weight: 399.5, weightMax: 100, italic: 1 }]
  expect(parseCustomFont({ ...font, category: 'mono', source: 'web', faces })).toStrictEqual({
    ...font,
    faces: [variable, face],
  })
})

test('a family gives its id', () => {
  expect(['Open Sans', '-A__b ', ' . '].map(customFontId)).toEqual(['font-open-sans', 'font-a-b', 'font-x'])
})
