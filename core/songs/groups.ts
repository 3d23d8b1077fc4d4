/*
 * Reads section labels in several languages as a kind and an optional number, and uses that to
 * find the page a jump should land on. Labels that match no known word count as "other".
 */
import { norm } from '../fold.ts'
import type { Slide } from '../slide.ts'
import type { SongSectionKind } from './song.ts'

export type GroupKind = SongSectionKind

export interface SongGroup {
  kind: GroupKind
  n?: number
}

/** What a section hot key asks for. */
export type GroupJump = SongGroup

const GROUP_WORDS: readonly (readonly [GroupKind, RegExp])[] = [
  ['pre-chorus', /^(pre[ -]?(chorus|coro|ritornello|rit|refrain|refrao|estribillo|ref)|vorrefrain|pc|pre)$/],
  ['chorus', /^(chorus|ch|c|ritornello|rit\.?|coro|refrain|refrao|ref|estribillo|refr|kehrvers)$/],
  ['verse', /^(verse|vs|v|strofa|str|estrofa|estrofe|est|strophe|stanza|couplet|verso|vers)$/],
  ['bridge', /^(bridge|br|b|ponte|puente|pont|brucke)$/],
  ['intro', /^(intro|introduzione|introduccion|introducao)$/],
  ['outro', /^(outro|ending|end|e|finale|final|fin|coda|conclusione)$/],
  ['tag', /^(tag|t)$/],
]

/** Pagination labels the further pages of a slide "Verse 1 (2)". */
export const isContinuationPage = ({ label }: Pick<Slide, 'label'>): boolean => /\s\(\d+\)$/.test(label)

export function parseGroupLabel(label: string): SongGroup | undefined {
  // The endings come off from the outside in: "Verse 2 x3 (4)" loses the page number, then the
  // repeat count, leaving "verse 2".
  const name = norm(label)
    .trim()
    .replace(/\(\d+\)$/, '')
    .trimEnd()
    .replace(/x\d+$/, '')
    .trimEnd()
  // One letter may follow the number, so "2b" reads as 2. "Verse 1ab" does not match, which leaves
  // an empty word and no kind.
  const [, written = '', digits] = /^([a-z][a-z.\s-]*)(?:(\d+)[a-z]?)?$/.exec(name) ?? []
  const word = written.trimEnd()
  const kind = GROUP_WORDS.find(([, words]) => words.test(word))?.[0]
  return kind && (digits === undefined ? { kind } : { kind, n: Number(digits) })
}

export const groupOf = (slide: Pick<Slide, 'label'>): SongGroup =>
  parseGroupLabel(slide.label) ?? { kind: 'other' }

/** The next page after `current` that begins the section, starting again from the top; -1 without one. */
export function findGroupStart(
  pages: readonly Pick<Slide, 'label'>[],
  jump: GroupJump,
  current = -1,
): number {
  const starts = pages.map((page) => {
    if (isContinuationPage(page)) return false
    // A section without a number answers to 1, so a jump to verse 1 finds a plain "Verse".
    const { kind, n = 1 } = groupOf(page)
    return kind === jump.kind && (jump.n === undefined || jump.n === n)
  })
  // The search begins after the current page; the fallback from the top can return the current
  // page itself when it is the only match.
  const next = starts.indexOf(true, current + 1)
  return next === -1 ? starts.indexOf(true) : next
}
