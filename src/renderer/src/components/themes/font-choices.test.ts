/*
 * Checks the name shown for a font stack: the label of a known choice, else the first family
 * without its quotes, else the stack itself.
 */
import { expect, test } from 'vitest'
import { themeFontStack } from '#core/themes/theme-fonts.ts'
import { translator } from '#i18n/index.ts'
import { fontLabel } from './font-choices.ts'

test.for([
  ['system-ui, sans-serif', 'System sans-serif'],
  [themeFontStack('Lora'), 'Lora'],
  ['"Courier New", monospace', 'Courier'],
  [` 'Grace Sans' , serif`, 'Grace Sans'],
  ['Georgia,serif', 'Georgia'],
  ['"", serif', '"", serif'],
] as const)('the font stack %s is shown as %s', ([stack, label]) => {
  expect(fontLabel(stack, translator('en'))).toBe(label)
})
