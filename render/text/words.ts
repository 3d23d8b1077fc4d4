/** No-break spaces belong to their word: French has them before "?" and inside its quotation marks. */
const WORD_RE = /[\S\u00a0\u202f]+/g
const UNSPACED_SCRIPT_RE = /[\p{sc=Han}\p{sc=Hira}\p{sc=Kana}\p{sc=Thai}\p{sc=Laoo}\p{sc=Khmr}\p{sc=Mymr}]/u
const CLOSING_RE = /^[\p{Pe}\p{Pf}\p{Terminal_Punctuation}…]+$/u
const OPENING_RE = /^[\p{Ps}\p{Pi}]+$/u

/** Made on first use: loading its dictionaries would hold up every page's start. */
let segmenter: Intl.Segmenter | undefined

export const splitWords = (text: string): string[] => text.match(WORD_RE) ?? []

export const hasUnspacedScript = (text: string): boolean => UNSPACED_SCRIPT_RE.test(text)

/** Where a script without spaces may be broken. Punctuation stays with the word that it opens or closes. */
export function splitUnspaced(run: string): string[] {
  if (!hasUnspacedScript(run)) return [run]
  segmenter ??= new Intl.Segmenter(undefined, { granularity: 'word' })
  const pieces: string[] = []
  let hasWord = false
  for (const { segment, isWordLike = false } of segmenter.segment(run)) {
    if (hasWord && (isWordLike || OPENING_RE.test(segment))) {
      pieces.push(segment)
      hasWord = isWordLike
    } else {
      pieces.push((pieces.pop() ?? '') + segment)
      hasWord ||= isWordLike
    }
  }
  return pieces
}

/** The pieces between which a page may end. Each carries the space before it, if it has one. */
export function flowUnits(text: string): string[] {
  const units: string[] = []
  let afterOpening = false
  for (const word of splitWords(text)) {
    const [first, ...rest] = splitUnspaced(word)
    const before = afterOpening || CLOSING_RE.test(word) ? units.pop() : undefined
    units.push(`${before ?? ''} ${first}`, ...rest)
    afterOpening = OPENING_RE.test(word)
  }
  return units
}

export const joinUnits = (units: readonly string[]): string => units.join('').replace(/^ /, '')
