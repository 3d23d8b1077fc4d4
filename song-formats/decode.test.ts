import { expect, test } from 'vitest'
import { decodeSongText } from './decode.ts'

test.each([
  ['UTF-8', 'c3a9', 'é'],
  ['marked UTF-8 with a bad byte', 'efbbbfc3a9e9', 'é\ufffd'],
  ['UTF-16, little end first', 'fffee900', 'é'],
  ['UTF-16, big end first', 'feff00e9', 'é'],
  ['Windows-1252', 'e9928081', 'é’€\u0081'],
  ['an empty file', '', ''],
])('decodes %s', (_, hex, text) => {
  expect(decodeSongText(Buffer.from(hex, 'hex'))).toBe(text)
})
