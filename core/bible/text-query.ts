export interface TextQuery {
  /** Folded words and phrases, each once, the longest first. */
  terms: string[]
}

const MIN_QUERY_LENGTH = 3

/** Without accents and capitals; every run of anything but letters and numbers is one space. */
export function foldSearchCollapsed(text: string): string {
  return text
    .normalize('NFD')
    .replace(/\p{M}+/gu, '')
    .toLowerCase()
    .replaceAll('ς', 'σ')
    .replaceAll('œ', 'oe')
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
}

/** With a space before every word, the first too: " amor" is then found only where a word begins. */
export const foldSearchPadded = (text: string): string => ` ${foldSearchCollapsed(text).trim()} `

export function parseTextQuery(text: string): TextQuery | null {
  const typed = text.replace(/[“”«»„]/g, '"').match(/"[^"]*"?|\S+/g) ?? []
  const terms = typed.map((term) => foldSearchCollapsed(term).trim()).filter(Boolean)
  if (terms.join('').replaceAll(' ', '').length < MIN_QUERY_LENGTH) return null
  return { terms: [...new Set(terms)].toSorted((a, b) => b.length - a.length) }
}

export type MatchRange = [start: number, end: number]

// Marking 200 verses folds some 30,000 characters, of which a few dozen are different.
const foldedCharacters = new Map<string, string>()

function foldCharacter(character: string): string {
  let folded = foldedCharacters.get(character)
  if (folded === undefined) foldedCharacters.set(character, (folded = foldSearchCollapsed(character)))
  return folded
}

/** The folded text, and for each of its offsets the character of `text` that it came from. */
function foldWithSources(text: string): { folded: string; sources: MatchRange[] } {
  const sources: MatchRange[] = []
  let folded = ''
  let afterSpace = true
  let offset = 0
  for (const character of text) {
    const source: MatchRange = [offset, (offset += character.length)]
    const piece = foldCharacter(character)
    if (!piece || (piece === ' ' && afterSpace)) continue
    afterSpace = piece === ' '
    folded += piece
    while (sources.length < folded.length) sources.push(source)
  }
  return { folded, sources }
}

/** What to mark in a verse: in order, no two ranges overlapping or touching. */
export function matchRanges(text: string, { terms }: TextQuery): MatchRange[] {
  const { folded, sources } = foldWithSources(text)
  const found: MatchRange[] = []
  for (const term of terms) {
    for (let at = folded.indexOf(term); at >= 0; at = folded.indexOf(term, at + 1)) {
      const first = sources[at]
      const last = sources[at + term.length - 1]
      if (first && last && (at === 0 || folded[at - 1] === ' ')) found.push([first[0], last[1]])
    }
  }
  const merged: MatchRange[] = []
  for (const [start, end] of found.toSorted((a, b) => a[0] - b[0])) {
    const previous = merged.at(-1)
    if (previous && start <= previous[1]) previous[1] = Math.max(previous[1], end)
    else merged.push([start, end])
  }
  return merged
}
