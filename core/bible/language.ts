/*
 * Finds the language of a Bible and carries it over to the book names. Declarations are searched
 * for in the opening of the file's text, while the guess counts common short words in the verses
 * themselves. Setting a language builds a new Bible and leaves the given one as it was.
 */
import type { BibleData } from './bible.ts'
import { assignOsisIds, BOOK_NAME_LANGUAGES, type BookNameLanguage, localizedBookName } from './book-names.ts'
import { normalizeBibleLanguage } from './language-codes.ts'

const DECLARATION_WINDOW = 20_000

/** OSIS, USFX, Zefania and JSON, in the order in which they are believed. */
const DECLARATIONS = [
  /<osisText\b[^>]*?xml:lang\s*=\s*["']([^"']*)["']/i,
  /<languageCode>\s*([^\s<>]+)\s*<\/languageCode>/i,
  /<language\b[^>]*>\s*([^\s<>][^<>]{1,39}?)\s*<\/language>/i,
  /^\s*[{[].{0,2000}?"(?:language|lang|languageCode)"\s*:\s*"([^"]{2,40})"/s,
]

export function declaredBibleLanguage(fileText: string): string | null {
  const head = fileText.slice(0, DECLARATION_WINDOW)
  // The patterns have no g flag, so exec keeps no position from one file to the next.
  for (const pattern of DECLARATIONS) {
    // A value that normalises to null, like a pattern that does not match, lets the next pattern
    // try.
    const code = normalizeBibleLanguage(pattern.exec(head)?.[1])
    // "und" is the code for an undetermined language.
    if (code && code !== 'und') return code
  }
  return null
}

const wordSet = (words: string): ReadonlySet<string> => new Set(words.split(' '))

// oxfmt-ignore
const STOP_WORDS: Record<BookNameLanguage, ReadonlySet<string>> = {
  it: wordSet('il lo la le gli i e di del della delle dei che non per con una nel nella alla sulla sono egli ed è ai perché come loro questo tutti'),
  en: wordSet('the and of to that in he shall unto his is for not they with be said lord you was them which will'),
  es: wordSet('el los las y de del que en no por con una se su al es dijo sus les para como porque él'),
  fr: wordSet('et le les la des de du que il qui en ne pas est au dans vous sur ils pour une aux son'),
  pt: wordSet('o os as e de do dos das que em não com um uma se ao seu disse para na no ele é'),
  de: wordSet('und der die das nicht ist zu er ich den mit sie es dem ein sprach auf von des sich du wird'),
}

const MIN_HITS = 5
/**
 * With 16 hits for the runner-up, 20 are enough and 19 are not.
 */
const MIN_LEAD = 1.25

interface BibleText {
  books: readonly { chapters: readonly (readonly string[])[] }[]
}

function firstWords({ books }: BibleText, limit: number): string[] {
  const words: string[] = []
  for (const verses of books.flatMap((book) => book.chapters)) {
    for (const verse of verses) {
      // Digits, punctuation and apostrophes all split words: "l'uomo" gives "l" and "uomo", so a
      // stop word must be a single run of lower-case letters.
      for (const [word] of verse.toLowerCase().matchAll(/\p{L}+/gu)) {
        // push returns the new length, so the list stops at the limit in the middle of a verse.
        if (words.push(word) >= limit) return words
      }
    }
  }
  return words
}

/** Null unless one language is frequent enough and clearly ahead of the next. */
export function detectBibleLanguage(bible: BibleText, wordLimit = 4000): BookNameLanguage | null {
  const words = firstWords(bible, wordLimit)
  // A word can count for several languages, as "la" does for Italian, Spanish and French. That is
  // why the best score alone does not settle it.
  const [best, runnerUp] = BOOK_NAME_LANGUAGES.map((language) => ({
    language,
    hits: words.filter((word) => STOP_WORDS[language].has(word)).length,
  })).toSorted((a, b) => b.hits - a.hits)
  // The bar rises with the text: 5 hits up to 50 words, 400 for 4000. Without any words it is
  // still 5, so the result is null.
  if (!best || !runnerUp || best.hits < Math.max(MIN_HITS, words.length / 10)) return null
  return best.hits >= runnerUp.hits * MIN_LEAD ? best.language : null
}

/** Standard book names follow the language; names that the file chose stay. */
export function applyBibleLanguage(bible: BibleData, languageText: string): BibleData {
  // The old language is taken out of `rest`, so a text that is not recognised leaves the copy with
  // no language at all.
  const { language: previous, ...rest } = bible
  const language = normalizeBibleLanguage(languageText)
  const ids = assignOsisIds(bible.books)
  const books = bible.books.map((book, index) => {
    const name = localizedBookName(ids[index] ?? '', book.name, language, previous)
    // A book whose name stays is passed on as the same object, shared with the old Bible.
    return name === book.name ? book : { ...book, name }
  })
  return { ...rest, ...(language && { language }), books }
}
