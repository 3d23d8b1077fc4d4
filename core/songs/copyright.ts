/** Which pages of a song carry its copyright footer. */
export const COPYRIGHT_SLIDES = ['first', 'last', 'all', 'none'] as const
export type CopyrightSlides = (typeof COPYRIGHT_SLIDES)[number]

export const DEFAULT_COPYRIGHT_SLIDES: CopyrightSlides = 'last'

const MAX_CCLI_LICENSE = 20

/** A number with any other character than letters, digits and hyphens is refused whole. */
export function normalizeCcliLicense(raw: unknown): string {
  const license = typeof raw === 'string' ? raw.replace(/\s/g, '').slice(0, MAX_CCLI_LICENSE) : ''
  return /^[A-Za-z0-9-]*$/.test(license) ? license : ''
}
