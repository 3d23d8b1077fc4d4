import { clampNumber } from '#core/parse.ts'
import { FAMILY_RE } from '#core/themes/custom-font.ts'

export interface FontStyle {
  /** Of a variable font, the bottom of its weight axis. */
  weight: number
  weightMax?: number
  italic: boolean
}

export interface FontFileInfo extends FontStyle {
  family: string
}

export const REGULAR_WEIGHT = 400

/** The family of a file that tells no usable name. */
export const FALLBACK_FAMILY = 'Font'

/** A face of any other weight would be stored but never read back. */
export const clampWeight = (weight: number): number =>
  clampNumber(Math.round(weight), 1, 1000, REGULAR_WEIGHT)

/** A name that can stand in a CSS font stack as it is, or empty. */
export function cleanFamily(text: string): string {
  const family = text
    .normalize('NFKD')
    .replace(/[^\w -]/g, '')
    .replace(/ +/g, ' ')
    .trim()
    .slice(0, 80)
    .trim()
  return FAMILY_RE.test(family) ? family : ''
}
