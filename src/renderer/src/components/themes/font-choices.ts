import { THEME_FONTS } from '#core/themes/theme-fonts.ts'
import type { Translator } from '#i18n/index.ts'

export interface FontChoice {
  label: string
  /** The CSS font stack, exactly as it is stored. */
  value: string
}

const SYSTEM_LABEL = 'themeEditor.fontSystem'

export const FONT_WEIGHTS = ['300', '400', '500', '600', '700', '800', '900'] as const

/** The fonts that ship with the program, then those that most systems have. Show a choice by `fontLabel`. */
export const FONT_FAMILIES: readonly FontChoice[] = [
  ...THEME_FONTS.map(({ name, stack }) => ({ label: name, value: stack })),
  { label: SYSTEM_LABEL, value: 'system-ui, sans-serif' },
  { label: 'Georgia', value: 'Georgia, serif' },
  { label: 'Times New Roman', value: '"Times New Roman", serif' },
  { label: 'Impact', value: 'Impact, sans-serif' },
  { label: 'Arial', value: 'Arial, sans-serif' },
  { label: 'Helvetica', value: 'Helvetica, Arial, sans-serif' },
  { label: 'Courier', value: '"Courier New", monospace' },
]

/** A stored theme is not checked, and may have no font. */
export function fontLabel(stack: string | undefined, t: Translator): string {
  if (typeof stack !== 'string') return ''
  const label = FONT_FAMILIES.find(({ value }) => value === stack)?.label
  if (label) return label === SYSTEM_LABEL ? t(label) : label
  const [first = ''] = stack.split(',')
  return first.trim().replace(/^["']|["']$/g, '') || stack
}
