/*
 * Brings the many ways of writing a language down to one short code. The tables are written code
 * first, with the spellings in one space-separated string, and are turned round once at load. The
 * shape of the text then decides which table is asked: two letters, three letters, or a name.
 */
import { compactName } from './book-names.ts'

/** What the operator is offered, the book-name languages first. */
// oxfmt-ignore
export const BIBLE_LANGUAGE_CODES = [
  'it', 'en', 'es', 'fr', 'pt', 'de', 'ro', 'pl', 'uk', 'ru', 'sq', 'el', 'nl', 'hu', 'cs', 'sk', 'hr', 'sr',
  'bg', 'tr', 'ar', 'he', 'fa', 'hi', 'zh', 'ko', 'ja', 'tl', 'sw', 'am', 'yo', 'ig', 'ht', 'la', 'grc', 'hbo',
] as const

function codeBySpelling(spellings: Record<string, string>): ReadonlyMap<string, string> {
  const rows = Object.entries(spellings)
  // A spelling listed under two codes would end up with the later one, as Map keeps the last entry
  // of a key.
  return new Map(rows.flatMap(([code, row]) => row.split(' ').map((spelling) => [spelling, code] as const)))
}

/**
 * Today's code stands on the left, the withdrawn one on the right: "iw" comes out as "he".
 */
const DEPRECATED_LANGUAGE_CODES = codeBySpelling({ he: 'iw', yi: 'ji', id: 'in', ro: 'mo' })

const ISO_639_2_CODES = codeBySpelling({
  it: 'ita',
  en: 'eng',
  es: 'spa',
  fr: 'fra fre',
  pt: 'por',
  de: 'deu ger',
  ro: 'ron rum',
  pl: 'pol',
  uk: 'ukr',
  ru: 'rus',
  sq: 'sqi alb',
  el: 'ell gre',
  nl: 'nld dut',
  hu: 'hun',
  cs: 'ces cze',
  sk: 'slk slo',
  hr: 'hrv',
  sr: 'srp',
  bg: 'bul',
  tr: 'tur',
  ar: 'ara',
  he: 'heb',
  fa: 'fas per',
  hi: 'hin',
  zh: 'zho chi',
  ko: 'kor',
  ja: 'jpn',
  tl: 'tgl',
  sw: 'swa',
  am: 'amh',
  yo: 'yor',
  ig: 'ibo',
  ht: 'hat',
  la: 'lat',
})

const LANGUAGE_NAME_CODES = codeBySpelling({
  it: 'italian italiano',
  en: 'english inglese',
  es: 'spanish espanol castellano',
  fr: 'french francais',
  pt: 'portuguese portugues',
  de: 'german deutsch',
  ro: 'romanian romana',
  pl: 'polish polski',
  uk: 'ukrainian',
  ru: 'russian',
  sq: 'albanian shqip',
  el: 'greek',
  nl: 'dutch nederlands',
  hu: 'hungarian magyar',
})

const MAX_LANGUAGE_TEXT = 40

/** From a tag ("pt_BR"), a three-letter code or a name ("Español") to the shortest ISO 639 code. */
export function normalizeBibleLanguage(raw: unknown): string | null {
  const text = typeof raw === 'string' ? raw.trim() : ''
  // Measured on the whole text, so a good tag with a long tail is refused too.
  if (text.length > MAX_LANGUAGE_TEXT) return null
  // Only the part before the first hyphen or underscore counts here: "pt_BR" gives "pt".
  const [subtag = ''] = text.toLowerCase().split(/[-_]/)
  if (/^[a-z]{2}$/.test(subtag)) return DEPRECATED_LANGUAGE_CODES.get(subtag) ?? subtag
  // A code without a row passes unchanged, which is how "grc" and also "und" get through.
  if (/^[a-z]{3}$/.test(subtag)) return ISO_639_2_CODES.get(subtag) ?? subtag
  // Names are looked up by the whole text, not the subtag, so "English-US" gives null.
  return LANGUAGE_NAME_CODES.get(compactName(text)) ?? null
}
