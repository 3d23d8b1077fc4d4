/*
 * Guesses family, weight and slant from a file name alone. The last word is tried as a style, and
 * it is cut from the family only if it matches a weight.
 */
import { cleanFamily, FALLBACK_FAMILY, REGULAR_WEIGHT, type FontFileInfo } from './font-info.ts'

/** The first row that matches wins, so "extralight" stands before "light". */
const STYLE_WEIGHTS: [words: RegExp, weight: number][] = [
  [/thin|hairline/, 100],
  [/(extra|ultra)light/, 200],
  [/light/, 300],
  [/medium/, 500],
  [/(semi|demi)bold/, 600],
  [/(extra|ultra)bold/, 800],
  [/bold/, 700],
  [/black|heavy/, 900],
  [/regular|normal|italic|oblique/, REGULAR_WEIGHT],
]

export function infoFromFileName(fileName: string): FontFileInfo {
  // Variable fonts list their axes in brackets: "Inter[opsz,wght].woff2".
  const base = fileName.replace(/\.[^.]*$/, '').replace(/\[[^\]]*\]/g, '')
  // "Open_Sans-Light" splits into "Open_Sans" and "Light". "Black" has no separator, so it stays
  // whole and counts as a family, not as a weight.
  const [, head = base, lastWord = ''] = /^(.*)[-_ ]([A-Za-z]+)$/s.exec(base) ?? []
  const style = lastWord.toLowerCase()
  const weight = STYLE_WEIGHTS.find(([words]) => words.test(style))?.[1]
  return {
    family: cleanFamily((weight ? head : base).replace(/[-_]+/g, ' ')) || FALLBACK_FAMILY,
    weight: weight ?? REGULAR_WEIGHT,
    italic: /italic|oblique/.test(style),
  }
}
