/*
 * Defines custom fonts and checks raw font data before it is used as one. parseCustomFont tests
 * the id and family, then hands each face to parseCustomFontFace and keeps the good ones. What
 * identifies a font or face must be valid or the result is null, while less vital fields fall back
 * to a default. Two helpers derive the CSS stack and the id from a family name.
 */
import { isMediaHash } from '../ids.ts'
import { FONT_LIMITS } from '../limits.ts'
import { asList, asRecord, compact, isFiniteNumber, isOneOf, matches, oneOf } from '../parse.ts'

const FONT_CATEGORIES = ['sans', 'serif', 'display', 'script'] as const
export type FontCategory = (typeof FONT_CATEGORIES)[number]

export const FONT_EXTENSIONS = ['ttf', 'otf', 'woff', 'woff2'] as const
export type FontExtension = (typeof FONT_EXTENSIONS)[number]

export interface CustomFontFace {
  hash: string
  ext: FontExtension
  weight: number
  italic: boolean
  /** The top of a variable font's weight range. */
  weightMax?: number
}

export interface CustomFont {
  id: string
  family: string
  category: FontCategory
  source: 'google' | 'file'
  faces: CustomFontFace[]
}

export type FontRejectReason = 'not-font' | 'too-large' | 'limit' | 'not-found' | 'network'

export interface FontAddResult {
  /** The whole library afterwards. */
  fonts: CustomFont[]
  added: string[]
  rejected: { name: string; reason: FontRejectReason }[]
}

export interface GoogleFontEntry {
  family: string
  category: FontCategory
  /** How many styles the family has. */
  styles: number
}

/** No quote, comma, semicolon or brace: a family never breaks out of a CSS font stack. */
export const FAMILY_RE = /^[A-Za-z0-9][\w -]{0,79}$/
/**
 * Admits no dot or slash. An id made from a valid family always fits, since its slug has at most
 * 80 characters.
 */
const FONT_ID_RE = /^font-[a-z0-9-]{1,100}$/

const GENERIC_FAMILIES: Record<FontCategory, string> = {
  sans: 'sans-serif',
  serif: 'serif',
  display: 'sans-serif',
  script: 'cursive',
}

export const customFontStack = (family: string, category: FontCategory): string =>
  `"${family}", ${GENERIC_FAMILIES[category]}`

/**
 * Names that differ only in case or separators share an id: "Open Sans" and "open_sans" both give
 * "font-open-sans". Runs collapse to one dash first, so cutting a single dash at each end is
 * enough.
 */
export function customFontId(family: string): string {
  const slug = family
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '')
  return `font-${slug || 'x'}`
}

/**
 * 0 stands for an invalid weight, which works because valid ones start at 1.
 */
const parseWeight = (raw: unknown) => (isFiniteNumber(raw) && raw >= 1 && raw <= 1000 ? Math.round(raw) : 0)

export function parseCustomFontFace(raw: unknown): CustomFontFace | null {
  const input = asRecord(raw)
  const { hash, ext } = input
  const weight = parseWeight(input.weight)
  // An absent or invalid top becomes 0, so the one comparison below drops it together with a range
  // that does not rise.
  const weightMax = parseWeight(input.weightMax)
  if (!weight || !isMediaHash(hash) || !isOneOf(FONT_EXTENSIONS, ext)) return null
  return compact({
    hash,
    ext,
    weight,
    italic: input.italic === true,
    weightMax: weightMax > weight ? weightMax : undefined,
  })
}

export function parseCustomFont(raw: unknown): CustomFont | null {
  const input = asRecord(raw)
  const { id, family } = input
  if (!matches(FONT_ID_RE, id) || !matches(FAMILY_RE, family)) return null
  // The cut comes before parsing, so bad faces count towards the limit too.
  const faces = asList(input.faces)
    .slice(0, FONT_LIMITS.faces)
    .flatMap((face) => parseCustomFontFace(face) ?? [])
  if (faces.length === 0) return null
  const source = input.source === 'google' ? 'google' : 'file'
  return { id, family, category: oneOf(FONT_CATEGORIES, input.category, 'sans'), source, faces }
}
