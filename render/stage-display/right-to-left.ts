const RIGHT_TO_LEFT_RE = /^\P{L}*(?=\p{L})[\p{scx=Arab}\p{scx=Hebr}\p{scx=Syrc}\p{scx=Thaa}\p{scx=Nkoo}]/u

/** Alef, dal, reh, waw and their kin never join the letter after them. */
const ENDS_UNJOINED_RE =
  /[\u0621-\u0625\u0627\u0629\u062f-\u0632\u0648\u0671-\u0677\u0688-\u0699\u06c0\u06c3-\u06cb\u06d2-\u06d5]\p{M}*$/u
const ENDS_ARABIC_RE = /(?=\p{L})\p{scx=Arab}\p{M}*$/u
const STARTS_ARABIC_RE = /^(?!\u0621)(?=\p{L})\p{scx=Arab}/u
const JOINER = '\u200d'

/** By the first letter, as a browser decides it for a paragraph. */
export const isRightToLeft = (text: string): boolean => RIGHT_TO_LEFT_RE.test(text)

const joiner = (before: string, after: string) =>
  ENDS_ARABIC_RE.test(before) && !ENDS_UNJOINED_RE.test(before) && STARTS_ARABIC_RE.test(after) ? JOINER : ''

/** Drawn in boxes of their own, the pieces of an Arabic word would each take the shape of a whole word. */
export const keepLettersJoined = (pieces: readonly string[]): string[] =>
  pieces.map(
    (piece, index) =>
      joiner(pieces.slice(0, index).join(''), piece) +
      piece +
      joiner(piece, pieces.slice(index + 1).join('')),
  )
