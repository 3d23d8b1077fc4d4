// The addresses and documents of the Google Fonts service.
import { FONT_LIMITS } from '#core/limits.ts'
import { asList, asRecord, matches } from '#core/parse.ts'
import { FAMILY_RE, type FontCategory, type GoogleFontEntry } from '#core/themes/custom-font.ts'
import { clampWeight } from './font-info.ts'

export const METADATA_URL = 'https://fonts.google.com/metadata/fonts'
export const CSS_URL = 'https://fonts.googleapis.com/css2'
/**
 * The slash at the end matters: without it, a host that merely begins with this name would pass
 * the prefix check in parseFontCss.
 */
export const FILES_PREFIX = 'https://fonts.gstatic.com/'

export interface GoogleCatalogEntry extends GoogleFontEntry {
  /** "400" is upright, "700i" italic. */
  variants: string[]
}

export interface GoogleFace {
  url: string
  weight: number
  italic: boolean
}

/**
 * Categories not listed here, or missing, become "sans" in parseEntry.
 */
const CATEGORIES = new Map<unknown, FontCategory>([
  ['Serif', 'serif'],
  ['Display', 'display'],
  ['Handwriting', 'script'],
])

function parseEntry(raw: unknown): GoogleCatalogEntry | null {
  const { family, category, fonts, isOpenSource, isBrandFont } = asRecord(raw)
  // Only an explicit false or true excludes a family; an entry without these flags is let in.
  if (!matches(FAMILY_RE, family) || isOpenSource === false || isBrandFont === true) return null
  // Three digits and perhaps an "i": "1000" is dropped. Object.keys lists whole numbers first, so
  // 400, "400i" and 700 come out as 400, 700, 400i.
  const variants = Object.keys(asRecord(fonts)).filter((key) => /^\d{3}i?$/.test(key))
  if (variants.length === 0) return null
  return { family, category: CATEGORIES.get(category) ?? 'sans', styles: variants.length, variants }
}

export function parseCatalog(body: string): GoogleCatalogEntry[] {
  // The service puts a guard before its JSON, so that no page can run it as a script.
  const metadata = asRecord(JSON.parse(body.replace(/^\)\]\}'\s*/, '')))
  const collator = new Intl.Collator()
  return asList(metadata.familyMetadataList)
    .flatMap((entry) => parseEntry(entry) ?? [])
    .toSorted((a, b) => collator.compare(a.family, b.family))
}

/**
 * "Roboto Slab" with 400, 700 and 400i gives "Roboto+Slab:ital,wght@0,400;0,700;1,400". Sorting
 * comes before the cut, so a family with too many styles loses its heaviest italics first.
 */
export function cssUrl(family: string, variants: readonly string[]): string {
  const name = encodeURIComponent(family).replaceAll('%20', '+')
  // The service refuses any other order.
  const styles = variants
    .map((variant) => ({ ital: variant.endsWith('i') ? 1 : 0, wght: Number.parseInt(variant, 10) }))
    .toSorted((a, b) => a.ital - b.ital || a.wght - b.wght)
    .slice(0, FONT_LIMITS.faces)
    .map(({ ital, wght }) => `${ital},${wght}`)
  // With no variants the styles are left out, and the service chooses which to send.
  return `${CSS_URL}?family=${name}${styles.length > 0 ? `:ital,wght@${styles.join(';')}` : ''}`
}

/** Only the faces on the service's own file host. */
export function parseFontCss(css: string): GoogleFace[] {
  return [...css.matchAll(/@font-face\s*\{[^{}]*\}/g)].flatMap(([block]) => {
    // Matches only an address without quotes; a block with a quoted one is dropped below.
    const url = /src:\s*url\(([^\s"')]+)\)/.exec(block)?.[1]
    // Of a range such as "100 900" the first number is taken. A word such as "bold" gives an empty
    // match, and the face is dropped.
    const weight = /font-weight:\s*(\d*)/.exec(block)?.[1]
    if (!url?.startsWith(FILES_PREFIX) || !weight) return []
    return { url, weight: clampWeight(Number(weight)), italic: /font-style:\s*italic/.test(block) }
  })
}
