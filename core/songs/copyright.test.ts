import { expect, test } from 'vitest'
import type { Slide } from '../slide.ts'
import { applyFooter, copyrightFooter } from './copyright.ts'

test.each([
  [
    { copyright: ' Public\n Domain', ccliNumber: '22025' },
    '12',
    '© Public Domain · CCLI Song # 22025 · CCLI License # 12',
  ],
  [{ copyright: '(C) X' }, '', '(C) X'],
  [{ copyright: 'COPYRIGHT 2020 X' }, '', 'COPYRIGHT 2020 X'],
  [{ copyright: 'Copyright2020' }, '', '© Copyright2020'],
  [{ ccliNumber: '7' }, ' ', 'CCLI Song # 7'],
  [{ copyright: ' ' }, '12', null],
  [{ copyright: '©'.repeat(400) }, '12', '©'.repeat(300)],
])('the footer of %j', (song, license, footer) => {
  expect(copyrightFooter(song, license)).toBe(footer)
})

test.each([
  ['first', '-x--'],
  ['last', '--x-'],
  ['all', '-xx-'],
  ['none', '----'],
] as const)('"%s" counts text pages only', (placement, marks) => {
  // A page without a kind counts as text, so the second and third pages are the candidates.
  const page: Slide = { id: 'a', label: '', lines: [] }
  const pages: Slide[] = [
    { ...page, kind: 'blank' },
    page,
    { ...page, kind: 'text' },
    { ...page, kind: 'image' },
  ]
  const footed = applyFooter(pages, 'x', placement)
  // One mark for each page, a hyphen standing for no footer.
  expect(footed.map(({ footer = '-' }) => footer).join('')).toBe(marks)
})
