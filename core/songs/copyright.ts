import { MAX_FOOTER, type Slide } from '../slide.ts'
import type { Song } from './song.ts'

/** Which pages of a song carry its copyright footer. */
export const COPYRIGHT_SLIDES = ['first', 'last', 'all', 'none'] as const
export type CopyrightSlides = (typeof COPYRIGHT_SLIDES)[number]

export const DEFAULT_COPYRIGHT_SLIDES: CopyrightSlides = 'last'

export const MAX_CCLI_LICENSE = 20

/** A number with any other character than letters, digits and hyphens is refused whole. */
export function normalizeCcliLicense(raw: unknown): string {
  // Spaces go before the cut, so they do not use up any of the 20 characters.
  const license = typeof raw === 'string' ? raw.replace(/\s/g, '').slice(0, MAX_CCLI_LICENSE) : ''
  return /^[A-Za-z0-9-]*$/.test(license) ? license : ''
}

export interface FooterLabels {
  ccliSong(number: string): string
  ccliLicense(number: string): string
}

const ENGLISH_FOOTER: FooterLabels = {
  ccliSong: (number) => `CCLI Song # ${number}`,
  ccliLicense: (number) => `CCLI License # ${number}`,
}

export const songFooterLabels = (
  t: (key: 'song.footerCcliSong' | 'song.footerCcliLicense', values: { number: string }) => string,
): FooterLabels => ({
  ccliSong: (number) => t('song.footerCcliSong', { number }),
  ccliLicense: (number) => t('song.footerCcliLicense', { number }),
})

const SIGNED_RE = /^(©|\(c\)|copyright(?![\p{L}\p{N}]))/iu

const oneLine = (text = ''): string => text.replace(/\s+/g, ' ').trim()

/** The church's licence alone makes no footer. */
export function copyrightFooter(
  song: Pick<Song, 'copyright' | 'ccliNumber'>,
  license: string,
  labels = ENGLISH_FOOTER,
): string | null {
  const notice = oneLine(song.copyright)
  const songNumber = oneLine(song.ccliNumber)
  const licenseNumber = oneLine(license)
  if (!notice && !songNumber) return null
  // Missing pieces are empty strings here, which the filter removes so that no separator is left
  // dangling.
  const parts = [
    notice && (SIGNED_RE.test(notice) ? notice : `© ${notice}`),
    songNumber && labels.ccliSong(songNumber),
    licenseNumber && labels.ccliLicense(licenseNumber),
  ]
  // The limit applies to the joined text, so a notice of 300 characters or more pushes out both
  // numbers.
  return parts.filter(Boolean).join(' · ').slice(0, MAX_FOOTER)
}

const isTextPage = (page: Slide): boolean => (page.kind ?? 'text') === 'text'

/** Give it the pages after pagination, so that "last" is the last one projected. */
export function applyFooter(
  pages: Slide[],
  footer: string | null,
  placement: CopyrightSlides = DEFAULT_COPYRIGHT_SLIDES,
): Slide[] {
  if (!footer || placement === 'none') return pages
  // Without a text page this is -1, which matches no index, so no page gets the footer.
  const only = placement === 'first' ? pages.findIndex(isTextPage) : pages.findLastIndex(isTextPage)
  return pages.map((page, index) =>
    (placement === 'all' ? isTextPage(page) : index === only) ? { ...page, footer } : page,
  )
}
