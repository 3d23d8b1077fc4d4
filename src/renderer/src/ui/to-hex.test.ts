/*
 * Pins down how toHex reads CSS values: alpha is dropped, 300 is capped to ff, a six-digit colour
 * wins over earlier ones, and unreadable input gives black.
 */
import { expect, test } from 'vitest'
import { toHex } from './to-hex.ts'

test.for([
  ['#A1B2C3', '#a1b2c3'],
  ['#ABC', '#aabbcc'],
  ['rgb(300, 0, 12)', '#ff000c'],
  ['RGBA(10, 20, 30, 0.5)', '#0a141e'],
  ['rgb(1 2 3 / 50%)', '#010203'],
  ['linear-gradient(rgb(1, 2, 3), #abc, #a1b2c3)', '#a1b2c3'],
  ['rgb(50%, 0, 0)', '#000000'],
  ['#ffaabbcc', '#000000'],
  ['red', '#000000'],
  ['', '#000000'],
] as const)('the picker shows "%s" as %s', ([value, hex]) => {
  expect(toHex(value)).toBe(hex)
})
