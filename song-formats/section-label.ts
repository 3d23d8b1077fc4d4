/*
 * Recognizes section headings such as "Verse 2", "[Chorus]" or "V1" in several languages and maps
 * them to a section kind. A text loses its marks, is tried as a one-letter code and, failing that,
 * is split into a word and a number for the word table. Both routes end in labelMatch, so a text
 * that names no kind gives undefined. The key letters serve the codes here and formats that name
 * their sections by letter.
 */
import type { SongSectionKind } from '#core/songs/song.ts'

export const SECTION_KEY_LETTERS = {
  verse: 'v',
  chorus: 'c',
  bridge: 'b',
  'pre-chorus': 'p',
  intro: 'i',
  outro: 'e',
  tag: 't',
  other: 'o',
} as const satisfies Record<SongSectionKind, string>

const SECTION_LABEL_WORDS: Record<SongSectionKind, RegExp> = {
  'pre-chorus': /^(pre-?(chorus|coro|ritornello|estribillo|bridge)|pr[eé]-?refr[aã](in|o)|vorrefrain)$/,
  chorus: /^(chorus|refrain|refr[aã]o|ritornello|rit|coro|estribillo|kehrvers)$/,
  verse: /^(verse|vers|verso|strophe|strofa|stanza|estrofa|couplet|estrofe)$/,
  bridge: /^(bridge|ponte|puente|pont|br[uü]cke)$/,
  intro: /^(intro|introduzione|introducci[oó]n|introdu[cç][aã]o|introduction)$/,
  outro: /^(outro|coda|ending|end|finale|final|fin|fim|schluss)$/,
  tag: /^tag$/,
  other: /^(other|misc|part|teil|interlude|interl[uú]dio|instrumental|vamp|tab|altro|otro|outre|autre)$/,
}

const KINDS = Object.keys(SECTION_LABEL_WORDS) as SongSectionKind[]
const MAX_LABEL_CHARS = 30
/** "I", "E" and "O" are words that a line of a song may consist of. */
const LONE_CODES = 'VCBPT'

export interface SectionLabelMatch {
  kind: SongSectionKind
  number?: number
  /** A short form such as "V1". */
  code: boolean
}

export const kindOfKeyLetter = (letter: string): SongSectionKind | undefined =>
  KINDS.find((kind) => SECTION_KEY_LETTERS[kind] === letter.toLowerCase())

const unwrap = (text: string, open: string, close: string) =>
  text.startsWith(open) && text.endsWith(close) ? text.slice(1, -1) : text

const withoutColon = (text: string) => (text.endsWith(':') ? text.slice(0, -1) : text).trim()

/** A heading as the file wrote it, without the marks that only say that it is one. */
export const displayLabel = (label: string): string => withoutColon(unwrap(label, '[', ']'))

/**
 * Without a kind the result is undefined, and "number" is left off altogether when there were no
 * digits.
 */
function labelMatch(kind: SongSectionKind | undefined, digits: string | undefined, code: boolean) {
  return kind && (digits ? { kind, number: Number(digits), code } : { kind, code })
}

export function recognizeSectionLabel(text: string): SectionLabelMatch | undefined {
  const label = withoutColon(unwrap(unwrap(text.trim(), '[', ']'), '(', ')'))
  if (!label || label.length > MAX_LABEL_CHARS) return undefined

  // "V1" and "V1a" both become verse 1; the trailing letter is dropped.
  const [, letter, codeDigits] = /^([a-z])(?:(\d+)[a-z]?)?$/i.exec(label) ?? []
  if (letter) {
    // The comparison does not fold case, so a lone "V" is a verse but a lone "v" is not.
    if (!codeDigits && !LONE_CODES.includes(letter)) return undefined
    return labelMatch(kindOfKeyLetter(letter), codeDigits, true)
  }

  // The lazy name leaves the separators and the number to the second part: "Pre-Chorus #2b" gives
  // "Pre-Chorus" and "2".
  const [, name = '', digits] = /^(.*?)(?:[ .#-]*(\d+)[a-z]?)?$/i.exec(label) ?? []
  const word = name.trim().replace(/\.$/, '').toLowerCase()
  const kind = KINDS.find((candidate) => SECTION_LABEL_WORDS[candidate].test(word))
  return labelMatch(kind, digits, false)
}
