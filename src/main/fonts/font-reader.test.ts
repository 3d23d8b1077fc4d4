/*
 * Checks what is learned about a font from its bytes and from its file name. Kind detection and
 * table reading run on real fonts from installed packages and on small built ones, where a single
 * field can be varied. Damaged and oversized tables must end in null or in a face that passes the
 * parser for stored fonts. The last two tables of cases cover file names and the cleaning of
 * family names.
 */
import { readFileSync } from 'node:fs'
import { describe, expect, test } from 'vitest'
import { customFontId, parseCustomFont } from '#core/themes/custom-font.ts'
import { damagedCopies } from '../support/damage.fixture.ts'
import { infoFromFileName } from './file-name.ts'
import { fontFile, fontOf, sfnt, type FontSpec } from './font-file.fixture.ts'
import { cleanFamily } from './font-info.ts'
import { detectFontExt, readSfntInfo } from './sfnt.ts'

/**
 * The path is relative, so the tests must run from the project's root.
 */
const REAL_TTF = readFileSync('node_modules/pdfjs-dist/standard_fonts/LiberationSans-BoldItalic.ttf')
const REAL_WOFF2 = readFileSync('node_modules/@fontsource-variable/lora/files/lora-latin-wght-normal.woff2')
const tagged = (tag: string, zeros = 12) => Buffer.concat([Buffer.from(tag), Buffer.alloc(zeros)])

// Twelve bytes are the least that count as a font: "OTTO" with 8 zeros is accepted, with 7 it is
// not.
test.each([
  ['ttf', REAL_TTF],
  ['woff2', REAL_WOFF2],
  ['ttf', tagged('true')],
  ['otf', tagged('OTTO', 8)],
  ['woff', tagged('wOFF')],
  [null, tagged('OTTO', 7)],
  [null, tagged('ttcf')],
  [null, tagged('%PDF')],
])('the first bytes tell the kind %s (case %#)', (kind, bytes) => {
  expect(detectFontExt(bytes)).toBe(kind)
})

describe('font tables', () => {
  test('of a real font are read', () => {
    expect(readSfntInfo(REAL_TTF)).toEqual({ family: 'Liberation Sans', weight: 700, italic: true })
  })

  const french = 0x040c
  // One font with a legacy and a typographic name, so the width alone decides which of them is
  // read.
  const both = [{ text: 'Sans Narrow' }, { text: 'Sans', id: 16 }]
  test.each<[string, FontSpec, string | undefined]>([
    ['typographic before legacy', { names: both }, 'Sans'],
    ['English first', { names: [{ text: 'Fr', language: french }, { text: 'En' }, { text: 'Later' }] }, 'En'],
    [
      'typographic in any language',
      { names: [{ text: 'En' }, { text: 'Fr', id: 16, language: french }] },
      'Fr',
    ],
    [
      'Latin-1 on Macintosh',
      {
        names: [
          { text: 'Uni', platform: 0 },
          { text: 'Café', platform: 1 },
        ],
      },
      'Cafe',
    ],
    [
      'past a name that cleans to nothing',
      { names: [{ text: '明朝', id: 16 }, { text: 'Mincho' }] },
      'Mincho',
    ],
    [
      'no other id or platform',
      {
        names: [
          { text: 'Full', id: 4 },
          { text: 'Iso', platform: 2 },
        ],
      },
      undefined,
    ],
    ['legacy when condensed', { names: both, width: 4 }, 'Sans Narrow'],
    ['legacy when wide', { names: both, width: 9 }, 'Sans Narrow'],
    ['typographic when the width is nonsense', { names: both, width: 10 }, 'Sans'],
    ['typographic when condensed has no other', { names: both.slice(1), width: 1 }, 'Sans'],
  ])('name the family: %s', (_what, spec, family) => {
    expect(readSfntInfo(fontFile(spec))?.family).toBe(family)
  })

  // With an axis, its bottom replaces the plain weight: 99.5 rounds to 100 although 700 is given.
  // When both ends clamp to 1000, or the axis runs backwards, no weightMax is left.
  test.each<[Omit<FontSpec, 'names'>, object]>([
    [{ weight: 0 }, { weight: 400 }],
    [{ weight: 1001 }, { weight: 400 }],
    [
      { weight: 700, axis: [99.5, 900] },
      { weight: 100, weightMax: 900 },
    ],
    [{ axis: [-20, 1200] }, { weight: 1, weightMax: 1000 }],
    [{ axis: [1100, 1200] }, { weight: 1000 }],
    [{ axis: [700, 300] }, { weight: 700 }],
  ])('with %j give %j', (style, weights) => {
    // Strict, so a weightMax that is present but undefined fails as well.
    expect(readSfntInfo(fontOf('Var', style))).toStrictEqual({ family: 'Var', italic: false, ...weights })
  })

  test('that are missing or cut short give nothing', () => {
    expect(readSfntInfo(Buffer.alloc(16))).toBeNull()
    // 40 bytes end inside the table directory, before any table.
    expect(readSfntInfo(REAL_TTF.subarray(0, 40))).toBeNull()
  })

  test('crafted to take minutes are given up', () => {
    // One Windows name record of id 1 that claims 65,534 bytes from offset 0. Repeated 65,535
    // times over the same bytes, it asks for about 4.3 billion bytes of text from a table of under
    // 800 KB.
    const record = Buffer.from('0003000104090001fffe0000', 'hex')
    const name = Buffer.concat([Buffer.from('0000ffff0006', 'hex'), Buffer.alloc(0xffff * 12, record)])
    expect(readSfntInfo(sfnt({ name }))).toBeNull()
  })

  test('that are damaged give nothing, or a face that survives being stored', () => {
    const small = fontFile({ names: both, axis: [100, 900] })
    const files = [...damagedCopies(small, 5000), ...damagedCopies(REAL_TTF, 500)]
    const read = files.flatMap((bytes) => readSfntInfo(bytes) ?? [])
    // The two bounds keep the test meaningful: over a thousand copies must still be readable, and
    // over a thousand must be refused.
    expect(read.length).toBeGreaterThan(1000)
    expect(read.length).toBeLessThan(files.length - 1000)
    for (const { family, ...style } of read) {
      const faces = [{ hash: 'a'.repeat(64), ext: 'ttf', ...style }]
      const font = { id: customFontId(family), family, category: 'sans', source: 'file', faces }
      // The parser must give back exactly what went in; a weight or family that it would change or
      // refuse fails here.
      expect(parseCustomFont(font)).toEqual(font)
    }
  })
})

// "Sans" is no style word, so it stays in the family. "Black" alone is a family, and a name that
// cleans to nothing becomes "Font" but keeps its weight.
test.each([
  ['Lora-BoldItalic.woff2', 'Lora', 700, true],
  ['Open_Sans-Light.woff', 'Open Sans', 300, false],
  ['Source-Sans.woff2', 'Source Sans', 400, false],
  ['Foo-ExtraLight.ttf', 'Foo', 200, false],
  ['Foo SemiBold.ttf', 'Foo', 600, false],
  ['Foo__UltraBoldOblique.ttf', 'Foo', 800, true],
  ['Foo-Regular.otf', 'Foo', 400, false],
  ['Inter-Italic[opsz,wght].woff2', 'Inter', 400, true],
  ['Black.woff2', 'Black', 400, false],
  ['明朝-Bold.woff', 'Font', 700, false],
  ['!!!.woff', 'Font', 400, false],
])('the file name %s tells family and style', (name, family, weight, italic) => {
  expect(infoFromFileName(name)).toEqual({ family, weight, italic })
})

// The last case is 81 characters long. The cut at 80 leaves a space at the end, which the second
// trim removes.
test.each([
  ['Evil";}body{display:none', 'Evilbodydisplaynone'],
  [`"'{}`, ''],
  [' Ünï  & ﬁne ', 'Uni fine'],
  ['-dash', ''],
  [`${'a'.repeat(79)} b`, 'a'.repeat(79)],
])('the family %s is made safe for CSS', (text, family) => {
  expect(cleanFamily(text)).toBe(family)
})
