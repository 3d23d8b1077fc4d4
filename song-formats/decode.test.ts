import { expect, test } from 'vitest'
import { decodeSongText } from './decode.ts'

const declaring = (encoding: string) => `<?xml version="1.0" encoding="${encoding}"?>`
const hexOf = (text: string) => Buffer.from(text).toString('hex')

test.each([
  ['UTF-8', 'c3a9', 'é'],
  ['marked UTF-8 with a bad byte', 'efbbbfc3a9e9', 'é\ufffd'],
  ['UTF-16, little end first', 'fffee900', 'é'],
  ['UTF-16, big end first', 'feff00e9', 'é'],
  ['Windows-1252', 'e9928081', 'é’€\u0081'],
  ['what declares Windows-1251', `${hexOf(declaring('windows-1251'))}e9`, `${declaring('windows-1251')}й`],
  ['what declares UTF-8 wrongly', `${hexOf(declaring('utf-8'))}e9`, `${declaring('utf-8')}é`],
  ['an empty file', '', ''],
])('decodes %s', (_, hex, text) => {
  expect(decodeSongText(Buffer.from(hex, 'hex'))).toBe(text)
})
